import { useState } from 'react'
import { type ModuleId, moduleName, type ModuleSetting } from '../../../records/modules'
import { enabledDependents, missingRequiredModules, moduleDescriptions, type ModuleSettingRow } from '../../core/moduleSettings'
import { translate } from '../../i18n/translate'
import { breakable, withSoftHyphens } from '../../i18n/withSoftHyphens'
import { ConfirmDialog } from '../../ui/dialogs/ConfirmDialog'
import { Switch } from '../../ui/forms/Switch'
import { TextLink } from '../../ui/TextLink'

interface ModuleRowProps {
  row: ModuleSettingRow
  /** All of the account. */
  settings: ModuleSetting[]
  forSuperAdmin: boolean
  /** One of them is being switched. */
  busy: boolean
  /** The dependents go off together with the sub-module. */
  onSwitch: (isEnabled: boolean, dependents: ModuleId[]) => Promise<void>
}

/** A sub-module with its switch. Nothing is switched off without a question. */
export function ModuleRow({ row, settings, forSuperAdmin, busy, onSwitch }: ModuleRowProps) {
  /** What would go off together with it, while the question is open. */
  const [dependents, setDependents] = useState<ModuleId[] | null>(null)
  const { Module, IsAvailable, IsEnabled, IsRequired } = row
  const name = translate(row.name)
  const missing = IsEnabled ? [] : missingRequiredModules(settings, Module)

  async function switchOff() {
    await onSwitch(false, dependents ?? [])
    setDependents(null)
  }

  return (
    <li data-module={Module} className="px-4 py-3">
      <div className="grid grid-cols-[minmax(0,1fr)_auto] items-start gap-x-4 gap-y-1">
        <div className="min-w-0">
          <p className={`font-medium ${IsAvailable ? '' : 'text-muted'}`}>{withSoftHyphens(name, 11)}</p>
          <p className="text-xs text-muted">{breakable(translate(moduleDescriptions[Module]))}</p>
        </div>
        <div className="flex flex-col items-end gap-1 text-xs text-muted max-sm:contents sm:max-w-64 sm:text-end max-sm:[&>p]:col-span-full">
          {IsAvailable && (
            <Switch
              checked={IsEnabled}
              ariaLabel={name}
              telemetryId={`settings.module-${Module}`}
              busy={busy}
              disabled={IsRequired || missing.length > 0}
              onChange={(isOn) => (isOn ? void onSwitch(true, []) : setDependents(enabledDependents(settings, Module)))}
            />
          )}
          {IsAvailable && IsRequired && <p>{translate('Основной модуль')}</p>}
          {IsAvailable && missing.length > 0 && (
            <p>{translate('Нужен модуль «{name}»', { name: missing.map((module) => translate(moduleName(module))).join('», «') })}</p>
          )}
          {!IsAvailable && <p>{forSuperAdmin ? translate('Не выдан аккаунту') : <SupportLink />}</p>}
        </div>
      </div>
      <ConfirmDialog
        open={dependents !== null}
        title={translate('Выключить «{name}»?', { name })}
        confirmLabel={translate('Выключить')}
        danger
        busy={busy}
        onConfirm={() => void switchOff()}
        onCancel={() => setDependents(null)}
      >
        <p>{translate('Раздел пропадёт из меню у всех сотрудников. Данные и права ролей сохранятся — включите снова, и всё вернётся.')}</p>
        {dependents && dependents.length > 0 && (
          <p className="mt-3 font-semibold">
            {translate('Вместе с ним выключатся: {list}.', { list: dependents.map((module) => translate(moduleName(module))).join(', ') })}
          </p>
        )}
      </ConfirmDialog>
    </li>
  )
}

const SupportLink = () => (
  <>
    {translate('Подключает поддержка')}
    {' · '}
    <TextLink to="/support">{translate('Написать')}</TextLink>
  </>
)

import { useState } from 'react'
import type { ModuleId, ModuleSetting } from '../../../records/modules'
import { getModuleSettings, setModuleEnabled } from '../../core/api'
import { groupModuleSettings, type ModuleSettingRow } from '../../core/moduleSettings'
import { outcomeOf } from '../../core/outcomeOf'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { Card } from '../../ui/Card'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { usePassingNote } from '../../ui/feedback/usePassingNote'
import { useBackgroundSend } from '../../ui/useBackgroundSend'
import { ModuleRow } from './ModuleRow'

interface ModuleSwitchesPanelProps {
  accountId: string
  /** The operator reads who has to grant a sub-module, the shop whom to ask for it. */
  forSuperAdmin?: boolean
}

/** Switches the sub-modules of an account on and off, together with what needs them. */
export function ModuleSwitchesPanel({ accountId, forSuperAdmin = false }: ModuleSwitchesPanelProps) {
  const stored = useLoaded(getModuleSettings.path(accountId), translate('Не удалось загрузить модули'))
  /** The sub-modules whose new state is on its way to the server, and shown already. */
  const [change, setChange] = useState<{ modules: ModuleId[]; isEnabled: boolean } | null>(null)
  const { note, say, sayFault } = usePassingNote()
  const send = useBackgroundSend()

  async function switchModule({ Module, name: source }: ModuleSettingRow, isEnabled: boolean, dependents: ModuleId[]) {
    setChange({ modules: [Module, ...dependents], isEnabled })
    const failureText = translate('Ошибка сервера')
    const { content, error } = await send(translate(source), () =>
      outcomeOf(setModuleEnabled(accountId, Module, isEnabled, dependents.length > 0), failureText),
    )
    setChange(null)
    if (!content) {
      sayFault(error || failureText)
      return
    }
    stored.setData(() => content)
    const name = translate(source)
    say(isEnabled ? translate('Модуль «{name}» включён', { name }) : translate('Модуль «{name}» выключен', { name }))
    window.dispatchEvent(new Event('account-modules:changed'))
  }

  return (
    <>
      <LoadedContent of={stored} skeleton={<Skeleton rows={6} />}>
        {(known) => {
          const settings = change
            ? known.map((setting) => (change.modules.includes(setting.Module) ? { ...setting, IsEnabled: change.isEnabled } : setting))
            : known
          return (
            <div className="flex max-w-3xl flex-col gap-4">
              <EnabledCount settings={settings} />
              {groupModuleSettings(settings).map(({ group, rows }) => (
                <section key={group}>
                  <h2 className="mb-2 text-base font-semibold">{translate(group)}</h2>
                  <Card className="p-0">
                    <ul className="divide-y divide-line">
                      {rows.map((row) => (
                        <ModuleRow
                          key={row.Module}
                          row={row}
                          settings={settings}
                          forSuperAdmin={forSuperAdmin}
                          busy={change !== null}
                          onSwitch={(isEnabled, dependents) => switchModule(row, isEnabled, dependents)}
                        />
                      ))}
                    </ul>
                  </Card>
                </section>
              ))}
            </div>
          )
        }}
      </LoadedContent>
      {note}
    </>
  )
}

function EnabledCount({ settings }: { settings: ModuleSetting[] }) {
  const available = settings.filter((setting) => setting.IsAvailable)
  const enabled = available.filter((setting) => setting.IsEnabled)
  return (
    <p className="text-muted">
      {translate('Включено {enabled} из {total}. Выключенный раздел пропадает из меню у всех сотрудников, данные и права ролей сохраняются.', {
        enabled: enabled.length,
        total: available.length,
      })}
    </p>
  )
}

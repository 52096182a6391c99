import type { AccountRoleBody } from '../../../records/admin'
import type { AccessRight, ModuleSetting } from '../../../records/modules'
import { getModuleSettings } from '../../core/api'
import { type Loaded, useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { Card, CardTitle } from '../../ui/Card'
import { LoadError } from '../../ui/feedback/LoadError'
import { TextField } from '../../ui/forms/TextField'
import { Transfer, type TransferGroup, TransferSkeleton } from '../Transfer'
import { buildRightsGroups } from './buildRightsGroups'

/** Which sub-modules the account may use: their rights can be given. */
export const useModuleSettings = () => useLoaded(getModuleSettings.path(useNav().accountId), translate('Не удалось загрузить модули'))

interface RoleFieldsProps {
  values: AccountRoleBody
  onChange: (values: AccountRoleBody) => void
  /** Without them only the base rights can be moved; the role keeps all others. */
  modules: Loaded<ModuleSetting[]>
}

export function RoleFields({ values, onChange, modules }: RoleFieldsProps) {
  const { AccessRights } = values
  const groups = buildRightsGroups(modules.data ?? [])
  const narrow = (isWanted: (right: AccessRight) => boolean): TransferGroup<AccessRight>[] =>
    groups
      .map(({ label, rights }) => ({ label, rows: rights.filter(({ value }) => isWanted(value)).map(({ value, label: name }) => ({ id: value, label: name })) }))
      .filter(({ rows }) => rows.length > 0)
  /** Texts about all rights are left out while those of the sub-modules are missing. */
  const sayOfAll = (text: string) => (modules.error ? '' : text)

  return (
    <>
      <Card>
        <CardTitle className="mb-4">{translate('Параметры')}</CardTitle>
        <TextField
          required
          label={translate('Название')}
          placeholder={translate('Например: Начальник отдела')}
          className="max-w-xl"
          value={values.Name}
          onChange={(Name) => onChange({ ...values, Name })}
        />
      </Card>
      <Card>
        <CardTitle className="mb-4">{translate('Права доступа')}</CardTitle>
        {modules.error && (
          <LoadError onRetry={modules.reload} className="mb-4">
            {modules.error}
          </LoadError>
        )}
        {modules.loading ? (
          <TransferSkeleton />
        ) : (
          <Transfer
            available={{ groups: narrow((right) => !AccessRights.includes(right)), emptyText: sayOfAll(translate('Все права назначены')) }}
            assigned={{ groups: narrow((right) => AccessRights.includes(right)), emptyText: sayOfAll(translate('Прав пока не назначено')) }}
            assignTitle={translate('Назначить')}
            releaseTitle={translate('Отозвать')}
            onAssign={(rights) => onChange({ ...values, AccessRights: [...AccessRights, ...rights] })}
            onRelease={(rights) => onChange({ ...values, AccessRights: AccessRights.filter((right) => !rights.includes(right)) })}
          />
        )}
      </Card>
    </>
  )
}

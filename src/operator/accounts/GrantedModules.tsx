import { moduleCatalogue, type ModuleId } from '../../../records/modules'
import { Transfer, type TransferGroup } from '../../admin/Transfer'
import { translate } from '../../i18n/translate'

interface GrantedModulesProps {
  granted: ModuleId[]
  /** By the shop itself. */
  switchedOff: ModuleId[]
  onChange: (granted: ModuleId[]) => void
}

/** Which sub-modules the shop may use at all. */
export function GrantedModules({ granted, switchedOff, onChange }: GrantedModulesProps) {
  const narrow = (isGranted: boolean): TransferGroup<ModuleId>[] =>
    moduleCatalogue
      .map(({ name, subModules }) => ({
        label: translate(name),
        isMarkedWhole: true,
        rows: subModules
          .filter(({ value }) => granted.includes(value) === isGranted)
          .map((subModule) => ({
            id: subModule.value,
            label: translate(subModule.name),
            aside: isGranted && switchedOff.includes(subModule.value) && <span className="text-xs">{translate('выключен админом')}</span>,
          })),
      }))
      .filter(({ rows }) => rows.length > 0)

  return (
    <Transfer
      available={{ groups: narrow(false), emptyText: translate('Все модули назначены') }}
      assigned={{ groups: narrow(true), emptyText: translate('Нет назначенных модулей') }}
      assignTitle={translate('Подключить')}
      releaseTitle={translate('Отключить')}
      onAssign={(modules) => onChange([...granted, ...modules])}
      onRelease={(modules) => onChange(granted.filter((module) => !modules.includes(module)))}
    />
  )
}

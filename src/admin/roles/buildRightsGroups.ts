import { type AccessRight, moduleCatalogue, type ModuleSetting } from '../../../records/modules'
import { baseRightsGroup } from '../../core/moduleSettings'
import { translate } from '../../i18n/translate'

export interface RightsGroup {
  label: string
  rights: { value: AccessRight; label: string }[]
}

/** The rights that a role can be given: the base ones, and those of each sub-module that the account may use. */
export function buildRightsGroups(settings: ModuleSetting[]): RightsGroup[] {
  const available = new Map(settings.filter(({ IsAvailable }) => IsAvailable).map((setting) => [setting.Module, setting]))
  const ofModules = moduleCatalogue.flatMap(({ name, subModules }) =>
    subModules.flatMap((subModule) => {
      const setting = available.get(subModule.value)
      if (!setting) return []
      const label = `${translate(name)} > ${translate(subModule.name)}`
      return { label: setting.IsEnabled ? label : `${label} · ${translate('модуль выключен')}`, rights: subModule.rights }
    }),
  )
  return [{ label: translate(baseRightsGroup.label), rights: baseRightsGroup.rights }, ...ofModules].map(({ label, rights }) => ({
    label,
    rights: rights.map((right) => ({ ...right, label: translate(right.label) })),
  }))
}

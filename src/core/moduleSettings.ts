import { type AccessRight, Module, moduleCatalogue, type ModuleId, type ModuleSetting } from '../../records/modules'
import { markForTranslation } from '../i18n/translate'

/** Rights that belong to no sub-module. */
export const baseRightsGroup = {
  label: markForTranslation('Базовые справочники'),
  rights: [
    { value: 1, label: markForTranslation('Справочник ролей') },
    { value: 2, label: markForTranslation('Справочник должностей') },
    { value: 3, label: markForTranslation('Раздел доработок') },
  ],
}

export const moduleDescriptions: Record<ModuleId, string> = {
  [Module.Suppliers]: markForTranslation('Поиск запчастей у поставщиков по API-ключам'),
  [Module.Documents]: markForTranslation('Реквизиты, логотип и шаблоны печатных документов'),
  [Module.Masters]: markForTranslation('Справочник мастеров и их ставки'),
  [Module.Clients]: markForTranslation('Клиенты и их автомобили'),
  [Module.Orders]: markForTranslation('Основной раздел: работы, запчасти, оплата, документы'),
  [Module.Inspection]: markForTranslation('Вкладка приёмки с отметками и подписью клиента'),
  [Module.Photos]: markForTranslation('Фото к заказу при приёмке и в работе'),
  [Module.Defects]: markForTranslation('Акт дефектовки с работами и запчастями'),
  [Module.Recommendations]: markForTranslation('Рекомендации к автомобилю на следующий визит'),
  [Module.Diagnostics]: markForTranslation('Диагностический лист по узлам'),
  [Module.VinLookup]: markForTranslation('Марка, модель и год по VIN'),
  [Module.VinScan]: markForTranslation('Распознавание VIN и госномера камерой'),
  [Module.Booking]: markForTranslation('Кнопка записи на сайт сервиса и заявки клиентов'),
  [Module.Planning]: markForTranslation('Календарь загрузки постов'),
  [Module.Bundles]: markForTranslation('Готовые наборы работ и запчастей'),
  [Module.Warehouse]: markForTranslation('Остатки и номенклатура запчастей'),
  [Module.Salary]: markForTranslation('Начисления и выплаты мастерам'),
  [Module.CashDesk]: markForTranslation('Приход, расход и смены кассы, отчёт по кассе'),
  [Module.Profit]: markForTranslation('Прибыль по работам и запчастям'),
}

/** The sub-module that a right belongs to; none for the base rights. */
export const moduleOfRight = (right: AccessRight): ModuleId | undefined =>
  moduleCatalogue
    .flatMap((group) => group.subModules)
    .find((subModule) => subModule.rights.some(({ value }) => value === right))?.value

export interface ModuleSettingRow extends ModuleSetting {
  group: string
  name: string
}

/** The settings as the catalogue orders them; a sub-module with two sections is listed once. */
export function groupModuleSettings(settings: ModuleSetting[]): { group: string; rows: ModuleSettingRow[] }[] {
  const listed = new Set<ModuleId>()
  return moduleCatalogue
    .map(({ name: group, subModules }) => ({
      group,
      rows: subModules.flatMap(({ value, name }) => {
        const setting = settings.find((candidate) => candidate.Module === value)
        if (!setting || listed.has(value)) return []
        listed.add(value)
        return { ...setting, group, name }
      }),
    }))
    .filter(({ rows }) => rows.length > 0)
}

const isEnabled = (settings: ModuleSetting[], module: ModuleId) =>
  settings.some((setting) => setting.Module === module && setting.IsEnabled)

/** What has to be switched on before the sub-module can be. */
export function missingRequiredModules(settings: ModuleSetting[], module: ModuleId): ModuleId[] {
  const required = settings.find((setting) => setting.Module === module)?.Requires ?? []
  return required.filter((needed) => !isEnabled(settings, needed))
}

/** What stops working together with the sub-module: those that need it, and those that need them. */
export function enabledDependents(settings: ModuleSetting[], module: ModuleId): ModuleId[] {
  // A set hands out what is added while it is walked.
  const reached = new Set([module])
  for (const needed of reached) {
    for (const setting of settings) {
      if (setting.Requires.includes(needed)) reached.add(setting.Module)
    }
  }
  return [...reached].filter((dependent) => dependent !== module && isEnabled(settings, dependent))
}

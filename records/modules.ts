import Type from 'typebox'
import { flag, wholeNumber } from './fields'

/** A shop's functions are switched on and granted by sub-module; both sides know them by these numbers. */
export const Module = {
  Suppliers: 101,
  Documents: 102,
  Masters: 103,
  Clients: 104,
  Orders: 105,
  Inspection: 106,
  Photos: 107,
  Defects: 108,
  Recommendations: 109,
  Diagnostics: 110,
  VinLookup: 111,
  VinScan: 112,
  Booking: 113,
  Planning: 114,
  Bundles: 115,
  Warehouse: 201,
  Salary: 301,
  CashDesk: 302,
  Profit: 303,
} as const
export type ModuleId = (typeof Module)[keyof typeof Module]

/** A right is a number; the one that opens a sub-module is the sub-module's number × 100 + 1. */
export type AccessRight = number
export const accessRightOf = (module: ModuleId): AccessRight => module * 100 + 1
export const DELETE_ORDERS: AccessRight = 10502
export const DELETE_SALARY_PAYMENTS: AccessRight = 30102

export interface SubModule {
  value: ModuleId
  name: string
  accessRight: AccessRight
  /** Section below /accounts/{accountId}/; none for a sub-module that only adds to other screens. */
  route?: string
  rights: { value: AccessRight; label: string }[]
}

export interface ModuleGroup {
  key: 'AutoService' | 'Warehouse' | 'Accounting'
  name: string
  subModules: SubModule[]
}

export interface ModuleSetting {
  Module: ModuleId
  /** Switched on, and so is all that it needs. */
  IsEnabled: boolean
  /** Granted to the account by the service's operator. */
  IsAvailable: boolean
  /** Can't be switched off. */
  IsRequired: boolean
  Requires: ModuleId[]
}

/** In the order in which menus and settings show it. The cash desk stands twice: once for each of its sections. */
export const moduleCatalogue: ModuleGroup[] = [
  {
    key: 'AutoService',
    name: 'Автосервис',
    subModules: [
      subModule(Module.Suppliers, 'Поставщики', 'suppliers'),
      subModule(Module.Documents, 'Документы', 'documents'),
      subModule(Module.Masters, 'Мастера', 'masters'),
      subModule(Module.Clients, 'Клиенты', 'clients'),
      subModule(Module.Orders, 'Заказ-наряды', 'orders', { value: DELETE_ORDERS, label: 'Удалять заказы' }),
      subModule(Module.Inspection, 'Акт осмотра'),
      subModule(Module.Photos, 'Фото к заказу'),
      subModule(Module.Defects, 'Акт дефектовки'),
      subModule(Module.Recommendations, 'Рекомендации след. визита'),
      subModule(Module.Diagnostics, 'Диагностический лист'),
      subModule(Module.VinLookup, 'Автозаполнение по VIN'),
      subModule(Module.VinScan, 'Скан VIN/госномера'),
      subModule(Module.Booking, 'Онлайн-запись (виджет)', 'booking-requests'),
      subModule(Module.Planning, 'Планирование постов', 'planning'),
      subModule(Module.Bundles, 'Комплексы работ'),
    ],
  },
  { key: 'Warehouse', name: 'Склад', subModules: [subModule(Module.Warehouse, 'Запчасти', 'warehouse')] },
  {
    key: 'Accounting',
    name: 'Бухгалтерия',
    subModules: [
      subModule(Module.Salary, 'Зарплата', 'salary', { value: DELETE_SALARY_PAYMENTS, label: 'Удалять выплаты' }),
      subModule(Module.CashDesk, 'Касса', 'cashdesk'),
      subModule(Module.CashDesk, 'Отчёт по кассе', 'cashdesk-report'),
      subModule(Module.Profit, 'Отчёт по прибыли', 'profit-report'),
    ],
  },
]

function subModule(value: ModuleId, name: string, route?: string, ...further: SubModule['rights']): SubModule {
  const accessRight = accessRightOf(value)
  return { value, name, accessRight, route, rights: [{ value: accessRight, label: 'Доступ к подмодулю' }, ...further] }
}

/** All that a role can give. The first three belong to no sub-module. */
export const accessRights: AccessRight[] = [1, 2, 3, ...moduleCatalogue.flatMap(({ subModules }) => subModules.flatMap(({ rights }) => rights.map(({ value }) => value)))]

export const moduleIds: ModuleId[] = Object.values(Module)
export const requiredModules: ModuleId[] = [Module.Clients, Module.Orders]

/** What each sub-module can't work without. */
const needs: Partial<Record<ModuleId, ModuleId[]>> = {
  [Module.Orders]: [Module.Clients],
  [Module.Inspection]: [Module.Orders],
  [Module.Photos]: [Module.Orders],
  [Module.Defects]: [Module.Orders],
  [Module.Recommendations]: [Module.Orders],
  [Module.Diagnostics]: [Module.Orders],
  [Module.VinLookup]: [Module.Clients],
  [Module.VinScan]: [Module.Clients],
  [Module.Booking]: [Module.Orders],
  [Module.Planning]: [Module.Orders],
  [Module.Bundles]: [Module.Orders],
  [Module.Salary]: [Module.Masters, Module.Orders],
  [Module.Profit]: [Module.Orders],
}
export const modulesNeededBy = (module: ModuleId): ModuleId[] => needs[module] ?? []

/** The name of a sub-module, or its number where the catalogue has none. */
export function moduleName(module: number): string {
  const known = moduleCatalogue.flatMap((group) => group.subModules).find((sub) => sub.value === module)
  return known?.name ?? String(module)
}

/** The whole set of sub-modules granted to an account. */
export const modulesGrant = Type.Object({ Modules: Type.Array(wholeNumber) })

export const moduleSwitch = Type.Object({
  Enabled: flag,
  /** Whatever needs the sub-module goes off with it. */
  Cascade: flag,
})

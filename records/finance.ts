import Type from 'typebox'
import { day, flag, id, money, name, oneOf, optional, pieces, type Read, required, text } from './fields'
import { addUp, roundMoney } from './money'

export const masterBody = Type.Object({ FullName: required(name), Phone: required(name), PassportData: optional(text), Notes: optional(text) })

/** A mechanic of the shop. */
export interface Master extends Read<typeof masterBody> {
  Id: string
}

export const salaryPaymentBody = Type.Object({
  Amount: money,
  PaidAt: required(day),
  /** For which days' work he was paid, if that was said. */
  PeriodFrom: optional(day),
  PeriodTo: optional(day),
  Note: optional(text),
})

/** What a master was paid. */
export interface SalaryPayment extends Read<typeof salaryPaymentBody> {
  Id: string
}

export interface SalaryReport {
  Masters: SalaryReportMaster[]
  TotalAccrued: number
  TotalPaid: number
  TotalBalance: number
}

/** A master in the salary report of a period. */
export interface SalaryReportMaster {
  MasterId: string
  MasterName: string
  OrdersCount: number
  ServicesCount: number
  Accrued: number
  Paid: number
  /** What he is owed at the period's end, from all the time before it. */
  Balance: number
}

/** What a master has earned with one service line of an order. */
export interface SalaryAccrualLine {
  Id: string
  OrderId: string
  OrderNumber: string
  /** The day on which the order was first closed. */
  OrderDate: string
  ServiceName: string
  /** "" for an order without a vehicle. */
  VehicleName: string
  /** By what he is paid: "500 ₽ × 2". */
  Description: string
  Amount: number
}

/** Without a master it is about all masters of the order. */
export const salaryExclusionBody = Type.Object({ OrderId: id, MasterId: optional(id) })

/** An order that the salary report leaves out. */
export interface SalaryExclusion {
  Id: string
  OrderNumber: string
  MasterName: string | null
  CreatedAt: string
  ExcludedByUserName: string
  Reason: string | null
}

export const CashOperationType = { Income: 0, Expense: 1, Collection: 2 } as const
export type CashOperationType = (typeof CashOperationType)[keyof typeof CashOperationType]
export const cashOperationTypeLabels: Record<CashOperationType, string> = { 0: 'Приход', 1: 'Расход', 2: 'Инкассация' }

export const cashOperationBody = Type.Object({ Type: oneOf(CashOperationType), Amount: money, Description: required(text) })

/** Money that came into the cash desk or left it. The amount is above zero: its type says which way it went. */
export interface CashOperation extends Read<typeof cashOperationBody> {
  Id: string
  PerformedByName: string
  CreatedAt: string
}

const moneyFromZero = Type.Number({ ...money, minimum: 0 })

export const shiftOpeningBody = Type.Object({ OpeningBalance: moneyFromZero })
export const shiftClosingBody = Type.Object({ ClosingBalance: moneyFromZero, Notes: optional(text) })

/** The cash desk from one counting of its money to the next. */
export interface CashShift {
  Id: string
  OpenedAt: string
  OpenedByName: string
  /** Null while it is open, as is what the closing brings. */
  ClosedAt: string | null
  OpeningBalance: number
  ClosingBalance: number | null
  /** What should be there. */
  ExpectedBalance: number
  Discrepancy: number | null
  TotalIncome: number
  TotalExpense: number
  TotalCollection: number
  Notes: string | null
  /** The latest first. */
  Transactions: CashOperation[]
}

/** By how much the counted money is more than expected; below zero it is missing. */
export const discrepancyOf = (counted: number, expected: number) => addUp([roundMoney(counted), -expected])

export interface CashReport {
  TotalIncome: number
  IncomeCount: number
  TotalExpense: number
  ExpenseCount: number
  /** Without what was taken to the bank: it is still the shop's. */
  NetTotal: number
  TotalCollection: number
  CollectionCount: number
  ByDay: CashReportDay[]
  /** The latest first. */
  Transactions: CashOperation[]
}

export interface CashReportDay {
  Date: string
  Income: number
  Expense: number
  Collection: number
  Net: number
}

export const warehousePartBody = Type.Object({
  Article: name,
  Brand: name,
  Name: required(name, 'Название запчасти обязательно'),
  /** "manual" for a part that was added by hand. */
  SupplierCode: name,
  OfferKey: optional(text),
  /** Of one piece. */
  PurchasePrice: moneyFromZero,
  OrderedQuantity: pieces,
  /** They lie in the stock already. */
  AutoReceive: optional(flag),
})

/** How many pieces come into the stock or leave it. */
export const stockMoveBody = Type.Object({ Quantity: pieces })

export type WarehouseStatus = 'На складе' | 'Заказано' | 'Списано в заказ'

/** Parts of one kind in the shop's stock. */
export interface WarehousePart extends Omit<Read<typeof warehousePartBody>, 'AutoReceive'> {
  Id: string
  /** All that have ever come. */
  ReceivedQuantity: number
  CurrentQuantity: number
  OrderedAt: string
  /** The last receipt. */
  ReceivedAt: string | null
  StatusName: WarehouseStatus
}

/** What the finished orders of a period have brought. The lines behind it, of which a year has tens of thousands, come by themselves. */
export interface ProfitReport {
  PartsCount: number
  PartsPurchaseTotal: number
  PartsSaleTotal: number
  PartsProfit: number
  ServicesCount: number
  ServicesRevenueTotal: number
  MasterWorksCount: number
  /** Above zero, although it is spent. */
  MasterLaborTotal: number
  NetServiceProfit: number
  GrandTotalProfit: number
}

/** A part that an order has sold. */
export interface ProfitPartLine {
  Id: string
  PartName: string
  Article: string
  Brand: string
  VehicleName: string | null
  OrderNumber: string
  Quantity: number
  /** Of one piece, as is the sale price. */
  PurchasePrice: number
  SalePrice: number
  PurchaseTotal: number
  SaleTotal: number
}

/** All that was sold of one service. */
export interface ProfitServiceLine {
  Id: string
  ServiceName: string
  /** Of the orders' lines. */
  Count: number
  Total: number
}

/** What a master has got for one line of an order. */
export interface ProfitMasterWork {
  Id: string
  MasterName: string
  ServiceName: string
  /** By what he is paid: "500 ₽ × 2". */
  Description: string
  Total: number
}

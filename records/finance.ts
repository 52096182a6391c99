import Type from 'typebox'
import { day, id, money, name, optional, type Read, required, text } from './fields'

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
  Details: SalaryAccrualLine[]
}

/** What a master has earned with one service line of an order. */
export interface SalaryAccrualLine {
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

/** Parts of one kind in the shop's stock. */
export interface WarehousePart {
  Id: string
  Article: string
  Brand: string
  Name: string
  SupplierCode: string
  OfferKey: string | null
  /** Of one piece. */
  PurchasePrice: number
  OrderedQuantity: number
  ReceivedQuantity: number
  CurrentQuantity: number
  OrderedAt: string
  ReceivedAt: string | null
  StatusName: string
}

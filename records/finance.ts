import Type from 'typebox'
import { name, optional, type Read, required, text } from './fields'

export const masterBody = Type.Object({ FullName: required(name), Phone: required(name), PassportData: optional(text), Notes: optional(text) })

/** A mechanic of the shop. */
export interface Master extends Read<typeof masterBody> {
  Id: string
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

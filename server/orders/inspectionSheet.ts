import { eq } from 'drizzle-orm'
import { inspectionBody, type InspectionSheet } from '../../records/orders'
import type { Queries } from '../core/database'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { inspectionSheets } from '../tables/orders'
import { findOrder, findOrderForChange } from './findOrder'

const sheetFields = {
  Mileage: inspectionSheets.Mileage,
  FuelLevel: inspectionSheets.FuelLevel,
  HasSpareWheel: inspectionSheets.HasSpareWheel,
  HasJack: inspectionSheets.HasJack,
  HasFirstAidKit: inspectionSheets.HasFirstAidKit,
  HasFireExtinguisher: inspectionSheets.HasFireExtinguisher,
  HasWarningTriangle: inspectionSheets.HasWarningTriangle,
  HasAudioSystem: inspectionSheets.HasAudioSystem,
  DamageNotes: inspectionSheets.DamageNotes,
  InteriorNotes: inspectionSheets.InteriorNotes,
  ClientSignatureBase64: inspectionSheets.ClientSignatureBase64,
}

export async function showInspection({ tx, accountId, params }: AccountRequest): Promise<InspectionSheet | null> {
  const order = await findOrder(tx, accountId, params.orderId)
  return findSheet(tx, order.Id)
}

export async function changeInspection({ tx, accountId, params, body }: AccountRequest): Promise<InspectionSheet> {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const read = readBody(inspectionBody, body)
  const sheet = { ...read, Mileage: read.Mileage === null ? null : Math.round(read.Mileage) }
  await tx
    .insert(inspectionSheets)
    .values({ ...sheet, OrderId: order.Id })
    .onConflictDoUpdate({ target: inspectionSheets.OrderId, set: sheet })
  return sheet
}

async function findSheet(tx: Queries, orderId: string): Promise<InspectionSheet | null> {
  const [sheet] = await tx.select(sheetFields).from(inspectionSheets).where(eq(inspectionSheets.OrderId, orderId))
  return sheet ?? null
}

import { DocumentType } from '../../../records/documentSettings'
import { equipmentLabels, fuelLevelLabels, type InspectionSheet } from '../../../records/orders'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, listFacts, listParagraphs, withSignatures } from '../../documents/blocks'
import { preparePicture } from '../../documents/pictures'
import type { Block, Fact, FactGroup, PrintedDocument } from '../../documents/printedDocument'
import { findPrintedOrder } from './printedOrder'

export async function describeAcceptanceAct(request: AccountRequest) {
  const { order, inspection, prepareLetterhead, customer, vehicle, executorSide, customerSide, textOf, titleOf } = await findPrintedOrder(request)
  return async (): Promise<PrintedDocument> => ({
    title: titleOf('Акт приёмки', order.AcceptanceActNumber, order.AcceptanceActDate),
    letterhead: await prepareLetterhead(),
    content: withSignatures(
      [...besideEachOther(customer, inspection ? vehicle : withoutMileage(vehicle)), ...describeInspection(inspection), ...listParagraphs(textOf(DocumentType.AcceptanceAct), 'note')],
      { sides: [executorSide, { ...customerSide, signature: await prepareSignature(inspection) }] },
    ),
  })
}

/** The last known mileage is an old one: today's is filled in by hand. */
const withoutMileage = (vehicle: FactGroup): FactGroup => ({ ...vehicle, facts: vehicle.facts.filter(({ label }) => label !== 'Пробег') })

/** Without a sheet there is room to fill one in by hand. */
function describeInspection(sheet: InspectionSheet | null): Block[] {
  const equipment = Object.entries(equipmentLabels).map(([field, label]) => {
    const isThere = sheet?.[field as keyof typeof equipmentLabels]
    return { label, value: isThere === undefined ? 'есть / нет' : isThere ? 'есть' : 'нет' }
  })
  const state: Fact[] = sheet
    ? listFacts({
        'Уровень топлива': sheet.FuelLevel === null ? null : fuelLevelLabels[sheet.FuelLevel],
        'Внешние повреждения': sheet.DamageNotes,
        'Внутренние замечания': sheet.InteriorNotes,
      })
    : [{ label: 'Пробег, км' }, { label: 'Уровень топлива' }, { label: 'Внешние повреждения', lines: 3 }, { label: 'Внутренние замечания', lines: 2 }]
  return [
    { kind: 'facts', title: 'Комплектность', columns: [{ facts: equipment.slice(0, 3) }, { facts: equipment.slice(3) }] },
    ...besideEachOther({ title: 'Состояние', facts: state }),
  ]
}

async function prepareSignature(sheet: InspectionSheet | null) {
  const [, picture] = sheet?.ClientSignatureBase64?.split('base64,') ?? []
  return picture ? preparePicture(Buffer.from(picture, 'base64'), { width: 120, height: 40 }) : undefined
}

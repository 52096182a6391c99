import type { InspectionSheet } from '../../../../records/orders'
import { getInspection, saveInspection } from '../../../core/api'
import { markForTranslation } from '../../../i18n/translate'
import { textOrNull } from '../orderDraft'

const emptyInspection: InspectionSheet = {
  Mileage: null,
  FuelLevel: null,
  HasSpareWheel: false,
  HasJack: false,
  HasFirstAidKit: false,
  HasFireExtinguisher: false,
  HasWarningTriangle: false,
  HasAudioSystem: false,
  DamageNotes: null,
  InteriorNotes: null,
  ClientSignatureBase64: null,
}

export const inspectionRequests = {
  async fetch(accountId: string, orderId: string) {
    const reply = await getInspection(accountId, orderId)
    return { ...reply, Content: reply.Content ?? emptyInspection }
  },
  save: (accountId: string, orderId: string, sheet: InspectionSheet) => saveInspection(accountId, orderId, toInspectionPayload(sheet)),
  failureText: markForTranslation('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.'),
}

const toInspectionPayload = (sheet: InspectionSheet): InspectionSheet => ({
  ...sheet,
  DamageNotes: textOrNull(sheet.DamageNotes),
  InteriorNotes: textOrNull(sheet.InteriorNotes),
})

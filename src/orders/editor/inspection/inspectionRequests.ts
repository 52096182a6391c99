import type { InspectionSheet } from '../../../../records/orders'
import { apiClient } from '../../../core/requests'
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
  async fetch(orderPath: string) {
    const reply = await apiClient.get<InspectionSheet>(`${orderPath}/inspection`)
    return { ...reply, Content: reply.Content ?? emptyInspection }
  },
  save: (orderPath: string, sheet: InspectionSheet) => apiClient.put(`${orderPath}/inspection`, toInspectionPayload(sheet)),
  failureText: markForTranslation('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.'),
}

const toInspectionPayload = (sheet: InspectionSheet): InspectionSheet => ({
  ...sheet,
  DamageNotes: textOrNull(sheet.DamageNotes),
  InteriorNotes: textOrNull(sheet.InteriorNotes),
})

import type { VehicleRecommendation } from '../../../records/clients'
import { formatDate } from '../../i18n/formatDate'
import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'

/** "при пробеге 100 000 км · до 01.10.2026"; "" for what has no term. */
export function recommendationDueText({ DueAtMileage, DueAt }: VehicleRecommendation) {
  const terms = [
    DueAtMileage !== null && translate('при пробеге {km} км', { km: formatNumber(DueAtMileage) }),
    DueAt && translate('до {date}', { date: formatDate(DueAt) }),
  ]
  return terms.filter(Boolean).join(' · ')
}

/** The recommendation as a line in the notes of a work order. */
export function recommendationNote(recommendation: VehicleRecommendation) {
  const dueText = recommendationDueText(recommendation)
  return dueText ? `${recommendation.Text} (${dueText})` : recommendation.Text
}

/** Its terms and its history in one line. */
export function describeRecommendation(recommendation: VehicleRecommendation) {
  const { CreatedByUserName, CreatedAt, CompletedAt } = recommendation
  const facts = [
    recommendationDueText(recommendation),
    CreatedByUserName && translate('автор: {name}', { name: CreatedByUserName }),
    translate('создана {date}', { date: formatDate(CreatedAt) }),
    CompletedAt && translate('закрыта {date}', { date: formatDate(CompletedAt) }),
  ]
  return facts.filter(Boolean).join(' · ')
}

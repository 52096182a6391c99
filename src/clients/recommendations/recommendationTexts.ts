import type { VehicleRecommendation } from '../../../records/clients'
import { currentLocale } from '../../i18n/languages'
import { translate } from '../../i18n/translate'

/** "при пробеге 100 000 км · до 01.10.2026"; "" for what has no term. */
export function recommendationDueText({ DueAtMileage, DueAt }: VehicleRecommendation) {
  const terms = [
    DueAtMileage !== null && translate('при пробеге {km} км', { km: DueAtMileage.toLocaleString(currentLocale()) }),
    DueAt && translate('до {date}', { date: formatDueDate(DueAt) }),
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
    translate('создана {date}', { date: formatDueDate(CreatedAt) }),
    CompletedAt && translate('закрыта {date}', { date: formatDueDate(CompletedAt) }),
  ]
  return facts.filter(Boolean).join(' · ')
}

/** A plain day is the same day in every time zone, a moment the day it falls on here. */
function formatDueDate(date: string) {
  const isPlainDay = date.length === 'YYYY-MM-DD'.length
  return new Date(isPlainDay ? `${date}T00:00` : date).toLocaleDateString(currentLocale(), {
    day: '2-digit',
    month: '2-digit',
    year: 'numeric',
  })
}

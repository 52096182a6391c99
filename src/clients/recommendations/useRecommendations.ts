import { useState } from 'react'
import type { RecommendationBody, VehicleRecommendation } from '../../../records/clients'
import { completeRecommendation, createRecommendation, deleteRecommendation, getRecommendations } from '../../core/api'
import { outcomeOf } from '../../core/outcomeOf'
import { saveAmong } from '../../core/saveAmong'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { announce } from '../../ui/announce'
import { useBackgroundSend } from '../../ui/useBackgroundSend'

interface RecommendationsSource {
  accountId: string
  vehicleId: string
  /** Only what is still open. */
  activeOnly: boolean
  /** The work order in which recommendations are made and done. */
  orderId?: string
}

/** The recommendations for a vehicle, newest first. Every change is stored at once. */
export function useRecommendations({ accountId, vehicleId, activeOnly, orderId }: RecommendationsSource) {
  const loaded = useLoaded(getRecommendations.path(accountId, vehicleId, activeOnly), translate('Не удалось загрузить рекомендации'))
  const { data, setData } = loaded
  /** Why the last change was refused. */
  const [refusal, setRefusal] = useState('')
  const send = useBackgroundSend()
  const list = data ?? []

  /** Says whether it was stored. */
  async function add(recommendation: RecommendationBody) {
    const { content: added } = await outcomeOf(createRecommendation(accountId, vehicleId, recommendation, orderId), '')
    if (!added) return false
    setRefusal('')
    setData((known) => saveAmong(known, added))
    return true
  }

  async function complete({ Id, Text }: VehicleRecommendation) {
    const { content: completed, error: failure } = await send(Text, () =>
      outcomeOf(completeRecommendation(accountId, vehicleId, Id, orderId), translate('Ошибка сервера. Попробуйте ещё раз.')),
    )
    setRefusal(failure)
    if (!completed) return
    setData((known) => known.map((item) => (item.Id === Id ? completed : item)))
    announce(translate('Сохранено'))
  }

  async function remove({ Id }: VehicleRecommendation) {
    if (!confirm(translate('Удалить рекомендацию?'))) return
    const { error: failure } = await outcomeOf(
      deleteRecommendation(accountId, vehicleId, Id),
      translate('Ошибка сервера. Попробуйте ещё раз.'),
    )
    setRefusal(failure)
    if (failure) return
    setData((known) => known.filter((item) => item.Id !== Id))
    announce(translate('Удалено'))
  }

  return {
    open: list.filter((item) => !item.CompletedAt),
    done: list.filter((item) => item.CompletedAt),
    loaded,
    refusal,
    add,
    complete,
    remove,
  }
}

export type Recommendations = ReturnType<typeof useRecommendations>

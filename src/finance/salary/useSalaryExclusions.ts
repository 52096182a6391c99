import { useState } from 'react'
import type { SalaryAccrualLine, SalaryExclusion, SalaryReportMaster } from '../../../records/finance'
import { useAuth } from '../../core/AuthProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'

export type Exclusions = ReturnType<typeof useSalaryExclusions>

/** The orders that don't count for a master's pay. Only administrators see them, take orders out and return them. */
export function useSalaryExclusions(path: string, onChanged: () => void) {
  const { isAccountAdmin } = useAuth()
  const list = useLoaded<SalaryExclusion[]>(isAccountAdmin ? path : null, translate('Не удалось загрузить исключённые строки'))
  /** The order and the master that are being taken out. */
  const [excluding, setExcluding] = useState('')
  const [returning, setReturning] = useState('')

  /** The order counts for this master no longer, with all of his lines. */
  async function exclude({ MasterId, MasterName }: SalaryReportMaster, { OrderId, OrderNumber }: SalaryAccrualLine) {
    if (excluding === pairOf(MasterId, OrderId)) return
    const question = translate(
      'Убрать «{order} → {master}» из расчёта зарплаты?\n\nЗаказ-наряд не изменится, строка просто перестанет учитываться в отчёте за любой период. Вернуть её можно в блоке «Исключённые из расчёта» внизу этой страницы.',
      { order: OrderNumber, master: MasterName },
    )
    if (!confirm(question)) return
    setExcluding(pairOf(MasterId, OrderId))
    const { error } = await outcomeOf(apiClient.post(path, { OrderId, MasterId }), translate('Не удалось убрать строку из расчёта'))
    setExcluding('')
    if (error) {
      alert(error)
      return
    }
    list.reload()
    onChanged()
  }

  async function giveBack({ Id }: SalaryExclusion) {
    if (returning) return
    setReturning(Id)
    const { error } = await outcomeOf(apiClient.delete(`${path}/${Id}`), translate('Не удалось вернуть строку в расчёт'))
    setReturning('')
    if (error) {
      alert(error)
      return
    }
    list.setData((known) => known.filter((exclusion) => exclusion.Id !== Id))
    onChanged()
  }

  return {
    list,
    exclude,
    isBeingExcluded: (master: SalaryReportMaster, line: SalaryAccrualLine) => excluding === pairOf(master.MasterId, line.OrderId),
    giveBack,
    /** The exclusion that is being given back; "" for none. */
    returning,
  }
}

const pairOf = (masterId: string, orderId: string) => `${orderId}:${masterId}`

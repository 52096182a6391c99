import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { AccountListItem } from '../../../records/operator'
import { useAuth } from '../../core/AuthProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { announce } from '../../ui/announce'
import type { useWholeList } from '../../ui/lists/useWholeList'

export type AccountRows = ReturnType<typeof useWholeList<AccountListItem, never>>

/** What the operator does with a shop as a whole, one at a time. */
export function useAccountActions(accounts: Pick<AccountRows, 'change' | 'setRefusal'>) {
  const { impersonate } = useAuth()
  const navigate = useNavigate()
  /** The shops whose request is under way. */
  const [signingIn, setSigningIn] = useState<string | null>(null)
  const [archiving, setArchiving] = useState<string | null>(null)

  /** A success leads away from the list. */
  async function signInAsAdministrator({ Id, AdminUserId }: AccountListItem) {
    if (!AdminUserId) return
    setSigningIn(Id)
    accounts.setRefusal('')
    try {
      await impersonate(AdminUserId, () => void navigate('/'))
    } catch (error) {
      accounts.setRefusal((error as Error).message || translate('Не удалось войти в аккаунт'))
      setSigningIn(null)
    }
  }

  async function toggleArchived({ Id, Name, IsArchived }: AccountListItem) {
    const question = IsArchived
      ? translate('Вернуть из архива: «{name}»?', { name: Name })
      : translate('Отправить в архив: «{name}»?\nАккаунт в архиве — пользователи не могут войти', { name: Name })
    if (!confirm(question)) return
    setArchiving(Id)
    accounts.setRefusal('')
    const { error } = await outcomeOf(
      apiClient.post(`api/accounts/${Id}/${IsArchived ? 'unarchive' : 'archive'}`, {}),
      IsArchived ? translate('Не удалось вернуть из архива') : translate('Не удалось отправить в архив'),
    )
    setArchiving(null)
    if (error) return accounts.setRefusal(error)
    accounts.change(Id, { IsArchived: !IsArchived })
    announce(translate('Сохранено'))
  }

  return { signingIn, archiving, signInAsAdministrator, toggleArchived }
}

import { useState } from 'react'
import { useNavigate } from 'react-router'
import { deleteOwnUser } from '../../core/api'
import { useAuth } from '../../core/AuthProvider'
import { offlineEnvelope } from '../../core/requests'
import { currentLocale } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'

/** Deletes the user himself, for good; what he did in the shop stays. */
export function DeleteAccountCard() {
  const { logout } = useAuth()
  const navigate = useNavigate()
  const [isDeleting, setIsDeleting] = useState(false)
  const [error, setError] = useState('')

  async function deleteAccount() {
    if (!isConfirmed()) return
    setIsDeleting(true)
    setError('')
    const { Errors } = await deleteOwnUser().catch(offlineEnvelope)
    if (Errors?.length) {
      setIsDeleting(false)
      setError(Errors.filter(Boolean).join(', ') || translate('Не удалось удалить аккаунт'))
      return
    }
    void logout()
    await navigate('/login')
  }

  return (
    <section className="max-w-3xl rounded-panel border border-error/45 bg-error-soft p-5">
      <h2 className="text-base font-semibold text-error-ink">{translate('Удаление аккаунта')}</h2>
      <p className="mt-1">
        {translate(
          'Удаление необратимо. Профиль и привязки удаляются без возможности восстановления. Заказы и данные аккаунта остаются на месте.',
        )}
      </p>
      {error && (
        <p role="alert" className="mt-3 font-medium text-error-ink">
          {error}
        </p>
      )}
      <Button variant="danger" loading={isDeleting} busyLabel={translate('Удаляем…')} onClick={() => void deleteAccount()} className="mt-4">
        {translate('Удалить мой аккаунт')}
      </Button>
    </section>
  )
}

/** Asks twice: there is no way back. */
function isConfirmed() {
  const isSure = confirm(
    translate(
      'Вы уверены, что хотите удалить свой аккаунт? Действие необратимо: ваш профиль и привязки будут удалены без возможности восстановления.\n\nПродолжить?',
    ),
  )
  if (!isSure) return false
  const word = translate('УДАЛИТЬ')
  const typed = prompt(translate('Чтобы подтвердить удаление, введите слово {word} заглавными буквами:', { word }))
  return typed?.trim().toLocaleUpperCase(currentLocale()) === word.toLocaleUpperCase(currentLocale())
}

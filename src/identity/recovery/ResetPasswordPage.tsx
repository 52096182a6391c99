import { useEffect, useState } from 'react'
import { useNavigate } from 'react-router'
import { SHORTEST_PASSWORD } from '../../../records/identity'
import { resetPassword, verifyResetToken } from '../../core/api'
import { translate, translateRich } from '../../i18n/translate'
import { LinkButton } from '../../ui/buttons/Button'
import { Notice } from '../../ui/feedback/Notice'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Form } from '../../ui/forms/Form'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'
import { TextLink } from '../../ui/TextLink'
import { AuthPage } from '../AuthPage'
import { LinkError } from '../LinkError'
import { useLinkReply } from '../useLinkReply'

/** Opened by the link in the letter for a lost password. */
export function ResetPasswordPage() {
  const { token, reply, askAgain } = useLinkReply(verifyResetToken, translate('В ссылке нет токена'))
  const [isChanged, setIsChanged] = useState(false)
  const caption = translate('Смена пароля')
  const wayBack = <TextLink to="/login">{translate('Вернуться ко входу')}</TextLink>

  if (isChanged) return <PasswordChanged caption={caption} />
  if (!reply) {
    return (
      <AuthPage caption={caption} title={translate('Проверяем ссылку…')} below={wayBack}>
        <Skeleton />
      </AuthPage>
    )
  }

  const { Content: link, Errors } = reply
  if (!link?.Valid) {
    return (
      <AuthPage caption={caption} title={translate('Ссылка не подошла')} below={wayBack}>
        <LinkError reply={reply} askAgain={askAgain}>
          {link?.Message || Errors?.join(', ') || translate('Ссылка недействительна')}
        </LinkError>
        <LinkButton to="/forgot-password" variant="primary" block>
          {translate('Запросить новую ссылку')}
        </LinkButton>
      </AuthPage>
    )
  }
  return (
    <AuthPage
      caption={caption}
      title={translate('Новый пароль')}
      lead={translateRich('Для аккаунта <0>{email}</0>', { 0: (email) => <bdi className="font-semibold text-ink">{email}</bdi> }, { email: link.Email })}
      below={wayBack}
    >
      <NewPasswordForm token={token} email={link.Email} onDone={() => setIsChanged(true)} />
    </AuthPage>
  )
}

function NewPasswordForm({ token, email, onDone }: { token: string; email: string; onDone: () => void }) {
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  return (
    <Form
      send={() => resetPassword(token, password)}
      failureText={translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')}
      onDone={onDone}
    >
      {/* Tells the browser whose password it may store. */}
      <input hidden readOnly autoComplete="username" value={email} />
      <TextField
        autoFocus
        type="password"
        autoComplete="new-password"
        minLength={SHORTEST_PASSWORD}
        label={translate('Новый пароль')}
        placeholder={translate('Не короче 6 символов')}
        error={password.length < SHORTEST_PASSWORD && translate('Пароль должен быть не короче 6 символов')}
        value={password}
        onChange={setPassword}
      />
      <TextField
        type="password"
        autoComplete="new-password"
        label={translate('Повторите пароль')}
        placeholder={translate('Ещё раз')}
        error={repeated !== password && translate('Пароли не совпадают')}
        value={repeated}
        onChange={setRepeated}
      />
      <SubmitButton block disabled={!password || !repeated} submitLabel={translate('Задать пароль')} busyLabel={translate('Сохраняем…')} />
    </Form>
  )
}

const readingMs = 2500

function PasswordChanged({ caption }: { caption: string }) {
  const navigate = useNavigate()

  useEffect(() => {
    const timer = setTimeout(() => void navigate('/login'), readingMs)
    return () => clearTimeout(timer)
  }, [navigate])

  return (
    <AuthPage caption={caption} title={translate('Готово')}>
      <Notice tone="success">{translate('Пароль изменён. Переносим на страницу входа…')}</Notice>
      <LinkButton to="/login" variant="primary" block>
        {translate('Войти')}
      </LinkButton>
    </AuthPage>
  )
}

import { useState } from 'react'
import { forgotPassword } from '../../core/api'
import { translate } from '../../i18n/translate'
import { Notice } from '../../ui/feedback/Notice'
import { Form } from '../../ui/forms/Form'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { TextField } from '../../ui/forms/TextField'
import { TextLink } from '../../ui/TextLink'
import { AuthPage } from '../AuthPage'

/** Whoever has lost his password asks for a letter with a link to a new one. */
export function ForgotPasswordPage() {
  const [typedEmail, setTypedEmail] = useState('')
  const [isSent, setIsSent] = useState(false)
  const email = typedEmail.trim()
  const wayBack = <TextLink to="/login">{translate('Вернуться ко входу')}</TextLink>

  if (isSent) {
    return (
      <AuthPage caption={translate('Письмо отправлено')} title={translate('Проверьте почту')} below={wayBack}>
        <Notice tone="success">
          {translate('Если такой адрес зарегистрирован — письмо со ссылкой отправлено. Ссылка действует 24 часа. Проверьте папку «Спам».')}
        </Notice>
      </AuthPage>
    )
  }
  return (
    <AuthPage
      caption={translate('Доступ')}
      title={translate('Восстановление пароля')}
      lead={translate('Укажите email, на который зарегистрирован аккаунт — вышлем ссылку для смены пароля.')}
      below={wayBack}
    >
      <Form
        send={() => forgotPassword(email)}
        failureText={translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')}
        onDone={() => setIsSent(true)}
      >
        <TextField
          autoFocus
          type="email"
          autoComplete="email"
          label="Email"
          placeholder={translate('Ваш email')}
          error={!/^\S+@\S+$/.test(email) && translate('Укажите email')}
          value={typedEmail}
          onChange={setTypedEmail}
        />
        <SubmitButton block disabled={!email} submitLabel={translate('Выслать ссылку')} busyLabel={translate('Отправка…')} />
      </Form>
    </AuthPage>
  )
}

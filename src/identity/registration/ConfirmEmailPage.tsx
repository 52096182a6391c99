import { useState } from 'react'
import { confirmEmail, resendConfirmation } from '../../core/api'
import { translate } from '../../i18n/translate'
import { LinkButton } from '../../ui/buttons/Button'
import { Notice } from '../../ui/feedback/Notice'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Form } from '../../ui/forms/Form'
import { FormField } from '../../ui/forms/FormField'
import { TextInput } from '../../ui/forms/inputs'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { TextLink } from '../../ui/TextLink'
import { AuthPage } from '../AuthPage'
import { LinkError } from '../LinkError'
import { useLinkReply } from '../useLinkReply'

/** Opened by the link in a new shop's first letter. */
export function ConfirmEmailPage() {
  const { reply, askAgain } = useLinkReply(confirmEmail, translate('В ссылке нет токена подтверждения'))
  const caption = translate('Подтверждение email')
  const wayBack = <TextLink to="/login">{translate('Вернуться ко входу')}</TextLink>

  if (!reply) {
    return (
      <AuthPage caption={caption} title={translate('Подтверждаем email…')} below={wayBack}>
        <Skeleton rows={2} />
      </AuthPage>
    )
  }
  if (reply.Errors?.length) {
    return (
      <AuthPage caption={caption} title={translate('Не удалось подтвердить')} below={wayBack}>
        <LinkError reply={reply} askAgain={askAgain}>
          {reply.Errors.join(', ')}
        </LinkError>
        <NewLetter />
      </AuthPage>
    )
  }
  return (
    <AuthPage caption={caption} title={translate('Готово')}>
      <Notice tone="success">
        {translate('{message}. Теперь можно войти в систему.', { message: reply.Content ?? translate('Email подтверждён') })}
      </Notice>
      <LinkButton to="/login" variant="primary" block>
        {translate('Войти')}
      </LinkButton>
    </AuthPage>
  )
}

function NewLetter() {
  const [email, setEmail] = useState('')
  const [isSent, setIsSent] = useState(false)

  if (isSent) return <p>{translate('Если такой email зарегистрирован и ещё не подтверждён — письмо отправлено. Проверьте почту и папку «Спам».')}</p>
  return (
    <Form
      send={() => resendConfirmation(email)}
      failureText={translate('Не удалось отправить письмо, попробуйте позже')}
      onDone={() => setIsSent(true)}
    >
      <FormField label={translate('Выслать письмо заново')}>
        <div className="flex flex-wrap gap-2">
          <TextInput
            type="email"
            autoComplete="email"
            placeholder={translate('Ваш email')}
            className="grow-99 basis-[11em]"
            value={email}
            onChange={({ target }) => setEmail(target.value)}
          />
          <SubmitButton className="grow" disabled={!email} submitLabel={translate('Отправить')} busyLabel={translate('Отправка…')} />
        </div>
      </FormField>
    </Form>
  )
}

import { useState } from 'react'
import { getPlatformInfo } from '../../core/platform'
import { translate, translateRich } from '../../i18n/translate'
import { operator } from '../../site/operator'
import { LinkButton } from '../../ui/buttons/Button'
import { Notice } from '../../ui/feedback/Notice'
import { TextLink } from '../../ui/TextLink'
import { AuthPage } from '../AuthPage'
import { ResendButton } from '../ResendButton'
import { useConfirmationResend } from '../useConfirmationResend'
import { RegistrationForm } from './RegistrationForm'

/** A repair shop signs up by itself. */
export function RegisterPage() {
  const [registeredEmail, setRegisteredEmail] = useState('')

  if (getPlatformInfo().isIos) return <RegisterOnSiteNotice />
  if (registeredEmail) return <AwaitedConfirmation email={registeredEmail} />
  return (
    <AuthPage
      caption={translate('Новый аккаунт')}
      title={translate('Регистрация автосервиса')}
      lead={translate('Заполните форму — доступ откроется после подтверждения email')}
      below={<SignInLink />}
    >
      <RegistrationForm onRegistered={setRegisteredEmail} />
    </AuthPage>
  )
}

const SignInLink = () => <p>{translateRich('Уже есть аккаунт? <0>Войти</0>', { 0: (text) => <TextLink to="/login">{text}</TextLink> })}</p>

/** The account is there; its first user gets in once he has followed the link in his letter. */
function AwaitedConfirmation({ email }: { email: string }) {
  const confirmation = useConfirmationResend(email)
  return (
    <AuthPage caption={translate('Почти готово')} title={translate('Проверьте почту')} below={<SignInLink />}>
      <Notice tone="success">
        {translateRich(
          'Мы отправили письмо на <0>{email}</0>. Перейдите по ссылке из письма — после этого можно будет войти в систему.',
          { 0: (address) => <bdi className="font-semibold wrap-anywhere">{address}</bdi> },
          { email },
        )}
      </Notice>
      <p className="text-muted">{translate('Письмо не пришло? Проверьте папку «Спам» — ссылка действует 7 дней.')}</p>
      <ResendButton
        block
        confirmation={confirmation}
        label={translate('Выслать ещё раз')}
        pauseLabel={translate('Выслать ещё раз ({sec})', { sec: confirmation.secondsLeft })}
      />
      {confirmation.result && <p>{confirmation.result}</p>}
      <LinkButton to="/login" variant="primary" block>
        {translate('Перейти ко входу')}
      </LinkButton>
    </AuthPage>
  )
}

/** In the iPhone application one can only sign in. */
function RegisterOnSiteNotice() {
  return (
    <AuthPage caption={translate('Регистрация')} title={translate('На сайте')}>
      <p>
        {translateRich(
          'Зарегистрировать автосервис можно на сайте <0>{site}</0>.',
          {
            0: (site) => (
              <a href={operator.siteOrigin} className="font-semibold text-accent-ink hover:underline">
                <bdi>{site}</bdi>
              </a>
            ),
          },
          { site: operator.siteDomain },
        )}
      </p>
      <p className="text-muted">{translate('В приложении остаётся вход по уже выданным логину и паролю.')}</p>
      <LinkButton to="/login" variant="primary" block>
        {translate('Войти')}
      </LinkButton>
    </AuthPage>
  )
}

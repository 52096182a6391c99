import { IconBrandAndroid, IconBrandApple, IconBrandWindows, type Icon } from '@tabler/icons-react'
import { useNavigate } from 'react-router'
import type { ClientPlatform } from '../../records/identity'
import { getPlatformInfo } from '../core/platform'
import { translate, translateRich } from '../i18n/translate'
import { DownloadIconLink } from '../site/DownloadIconLink'
import { useClientVersion } from '../site/useClientVersion'
import { Kicker } from '../ui/Card'
import { TextLink } from '../ui/TextLink'
import { AuthPage } from './AuthPage'
import { SignInForm } from './SignInForm'

/** Where everybody signs in: the people of the shops and the operators of the service. */
export function LoginPage() {
  const navigate = useNavigate()
  return (
    <AuthPage
      caption={translate('Личный кабинет')}
      title={translate('Вход в систему')}
      lead={translate('Введите email и пароль для входа')}
      below={!getPlatformInfo().isIos && <OtherWays />}
    >
      <SignInForm onSignedIn={() => void navigate('/', { replace: true })}>
        <TextLink to="/forgot-password">{translate('Забыли пароль?')}</TextLink>
      </SignInForm>
    </AuthPage>
  )
}

const OtherWays = () => (
  <>
    <p>{translateRich('Нет аккаунта? <0>Зарегистрироваться</0>', { 0: (text) => <TextLink to="/register">{text}</TextLink> })}</p>
    <Applications />
  </>
)

function Applications() {
  return (
    <section className="mt-8 flex flex-col items-center gap-3">
      <Kicker>{translate('Установить приложение')}</Kicker>
      <div className="flex gap-2">
        <Application platform="windows" label="Windows" icon={IconBrandWindows} />
        <Application platform="macos" label="macOS" icon={IconBrandApple} />
        <Application platform="android" label="Android" icon={IconBrandAndroid} />
        <Application platform="ios" label="iOS" icon={IconBrandApple} />
      </div>
    </section>
  )
}

function Application({ platform, label, icon }: { platform: ClientPlatform; label: string; icon: Icon }) {
  const release = useClientVersion(platform)
  return <DownloadIconLink href={release?.url} version={release?.version} label={label} icon={icon} />
}

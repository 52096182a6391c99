import { IconBrandAndroid, IconBrandApple, IconBrandWindows, type Icon } from '@tabler/icons-react'
import { Link } from 'react-router'
import type { ClientPlatform } from '../../records/identity'
import { getPlatformInfo } from '../core/platform'
import { localizedPath } from '../i18n/languages'
import { translate, translateRich } from '../i18n/translate'
import { Logo } from '../shell/brand/Logo'
import { Wordmark } from '../shell/brand/Wordmark'
import { Kicker, TabCard } from '../ui/Card'
import { DownloadIconLink } from './DownloadIconLink'
import { SignInForm } from './SignInForm'
import { useClientVersion } from './useClientVersion'

/** Where everybody signs in: the people of the shops and the operators of the service. */
export function LoginPage() {
  return (
    <main className="mx-auto flex min-h-dvh max-w-[432px] flex-col justify-center px-4 py-8">
      <Brand />
      <TabCard caption={translate('Личный кабинет')}>
        <h1 className="text-xl font-semibold tracking-[-0.01em]">{translate('Вход в систему')}</h1>
        <p className="mt-0.5 mb-5 text-muted">{translate('Введите email и пароль для входа')}</p>
        <SignInForm />
      </TabCard>
      {!getPlatformInfo().isIos && (
        <>
          <p className="mt-5 text-center">
            {translateRich('Нет аккаунта? <0>Зарегистрироваться</0>', {
              0: (text) => (
                <Link to="/register" className="relative font-semibold text-accent-ink hover:underline touch:after:absolute touch:after:-inset-3">
                  {text}
                </Link>
              ),
            })}
          </p>
          <Applications />
        </>
      )}
    </main>
  )
}

/** On narrow screens, which may be the phone application's, the logo leads nowhere. */
function Brand() {
  return (
    <div className="mb-6 flex flex-col items-center gap-1.5">
      <Link to={localizedPath('/')} aria-label={translate('На главную')} className="max-lg:pointer-events-none max-lg:invisible">
        <Logo size={64} className="visible text-accent" />
      </Link>
      <Wordmark className="text-xl" />
    </div>
  )
}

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

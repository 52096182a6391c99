import { useNavigate } from 'react-router'
import { useAuth } from '../../core/AuthProvider'
import { translate, translateRich } from '../../i18n/translate'
import { Banner } from './Banner'
import { fullName } from './fullName'

/** Reminds a super-administrator as whom he is working, and leads back. */
export function ImpersonationBanner() {
  const { user, isImpersonating, exitImpersonate } = useAuth()
  const navigate = useNavigate()
  if (!isImpersonating || !user) return null

  const goBack = async () => {
    await exitImpersonate()
    await navigate('/accounts')
  }

  return (
    <Banner action={translate('Вернуться в SuperAdmin')} onAction={() => void goBack()}>
      {translateRich(
        'Вы вошли как <0>{name}</0> ({email})',
        { 0: bold },
        { name: fullName(user), email: user.Email },
      )}
      {user.AccountName && ` — ${user.AccountName}`}
    </Banner>
  )
}

const bold = (text: string) => <b>{text}</b>

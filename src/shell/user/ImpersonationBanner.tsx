import { useNavigate } from 'react-router'
import { useAuth } from '../../core/AuthProvider'
import { translate, translateRich } from '../../i18n/translate'
import { fullName } from './fullName'

/** Reminds a super-administrator of whose eyes he is looking through, and leads back. */
export function ImpersonationBanner() {
  const { user, isImpersonating, exitImpersonate } = useAuth()
  const navigate = useNavigate()
  if (!isImpersonating || !user) return null

  const goBack = async () => {
    await exitImpersonate()
    await navigate('/accounts')
  }

  return (
    <output className="flex shrink-0 flex-wrap items-center justify-center gap-x-4 gap-y-2 bg-plaque px-4 py-2 text-on-dark md:px-6">
      <span className="min-w-0 text-center wrap-break-word">
        {translateRich(
          'Вы вошли как <0>{name}</0> ({email})',
          { 0: bold },
          { name: fullName(user), email: user.Email },
        )}
        {user.AccountName && ` — ${user.AccountName}`}
      </span>
      <button
        type="button"
        onClick={() => void goBack()}
        className="h-control-sm rounded-small border border-on-dark/50 px-3 text-xs font-semibold outline-on-dark hover:bg-on-dark/10"
      >
        {translate('Вернуться в SuperAdmin')}
      </button>
    </output>
  )
}

const bold = (text: string) => <b>{text}</b>

import { IconArchive, IconArrowBackUp, IconChartBar, IconLogin2, IconPencil } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import type { AccountListItem } from '../../../records/operator'
import { translate } from '../../i18n/translate'
import { Spinner } from '../../ui/buttons/Button'
import { IconButton } from '../../ui/buttons/IconButton'
import type { useAccountActions } from './useAccountActions'

interface AccountActionsProps {
  account: AccountListItem
  actions: ReturnType<typeof useAccountActions>
}

/** At the end of a shop's row. */
export const AccountActions = ({ account, actions: { signingIn, archiving, signInAsAdministrator, toggleArchived } }: AccountActionsProps) => (
  <>
    <IconButton
      title={account.AdminUserId ? translate('Войти как администратор аккаунта') : translate('У аккаунта нет администратора')}
      disabled={!account.AdminUserId || signingIn !== null}
      onClick={() => void signInAsAdministrator(account)}
    >
      {signingIn === account.Id ? <Spinner /> : <IconLogin2 className="rtl:-scale-x-100" />}
    </IconButton>
    <IconLink to={`/accounts/${account.Id}/dashboard`} title={translate('Дашборд аккаунта')}>
      <IconChartBar />
    </IconLink>
    <IconLink to={`/accounts/${account.Id}/edit`} title={translate('Редактировать')}>
      <IconPencil />
    </IconLink>
    <IconButton
      title={account.IsArchived ? translate('Вернуть из архива') : translate('Отправить в архив')}
      disabled={archiving !== null}
      onClick={() => void toggleArchived(account)}
    >
      {archiving === account.Id ? <Spinner /> : account.IsArchived ? <IconArrowBackUp /> : <IconArchive />}
    </IconButton>
  </>
)

const IconLink = ({ to, title, children }: { to: string; title: string; children: ReactNode }) => (
  <Link to={to} title={title} aria-label={title} className="icon-button">
    {children}
  </Link>
)

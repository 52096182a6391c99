import { translate } from '../i18n/translate'

/** Why a task was refused. */
export const RejectionNotice = ({ reason }: { reason: string }) => (
  <div className="notice notice-error flex-col gap-1">
    <p className="font-semibold">{translate('Причина отказа')}</p>
    <p className="wrap-anywhere whitespace-pre-line">{reason}</p>
  </div>
)

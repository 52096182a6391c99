import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'

/** Stands under a long list: how much of it there is, and how much is shown so far. */
export function ListCount({ shown, total }: { shown: number; total: number }) {
  const counts = { shown: formatNumber(shown), total: formatNumber(total) }
  return (
    <p className="text-center text-xs text-muted">
      {shown < total ? translate('Показано: {shown} из {total}', counts) : translate('Всего: {total}', counts)}
    </p>
  )
}

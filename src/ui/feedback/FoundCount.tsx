import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'

/** Says to a screen reader what a search has found. It has to be there before: `count` is null while nothing is known. */
export const FoundCount = ({ count }: { count: number | null }) => (
  <output className="sr-only">
    {count !== null && (count > 0 ? translate('Найдено: {count}', { count: formatNumber(count) }) : translate('Ничего не найдено'))}
  </output>
)

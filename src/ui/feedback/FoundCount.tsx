import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'

/** Tells a screen reader how much a search has found. It has to be on the page before that, with null as its `count`. */
export const FoundCount = ({ count }: { count: number | null }) => (
  <output className="sr-only">
    {count !== null && (count > 0 ? translate('Найдено: {count}', { count: formatNumber(count) }) : translate('Ничего не найдено'))}
  </output>
)

import { useMemo } from 'react'
import type { WarehousePart } from '../../../records/finance'
import { addUp, amountOf } from '../../../records/money'
import { withRoubleSign } from '../../i18n/formatMoney'
import { perLocale } from '../../i18n/perLocale'
import { translate } from '../../i18n/translate'
import { StatCards } from '../StatCards'

interface StockFiguresProps {
  /** The whole stock, whatever the list below is narrowed to; null while it isn't known. */
  parts: WarehousePart[] | null
}

export function StockFigures({ parts }: StockFiguresProps) {
  const figures = useMemo(() => parts && reckonStock(parts), [parts])
  const write = (value: number | undefined) => (value === undefined ? '—' : integerFormat().format(value))
  return (
    <StatCards
      figures={[
        { label: translate('Позиций на складе'), value: write(figures?.inStock) },
        { label: translate('Заказано у поставщиков'), value: write(figures?.ordered) },
        { label: translate('Стоимость остатков'), value: figures ? withRoubleSign(write(figures.worth)) : '—' },
        { label: translate('Всего позиций'), value: write(parts?.length) },
      ]}
    />
  )
}

const integerFormat = perLocale((locale) => new Intl.NumberFormat(locale, { maximumFractionDigits: 0 }))

function reckonStock(parts: WarehousePart[]) {
  const inStock = parts.filter(({ CurrentQuantity }) => CurrentQuantity > 0)
  return {
    inStock: inStock.length,
    ordered: parts.length - inStock.length,
    worth: addUp(inStock.map((part) => amountOf(part.PurchasePrice, part.CurrentQuantity))),
  }
}

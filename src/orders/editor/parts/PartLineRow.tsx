import { type ComponentProps, memo } from 'react'
import { NAME_LENGTH } from '../../../../records/fields'
import { partLineSaleAmount } from '../../../../records/lineAmounts'
import { formatMoney } from '../../../i18n/formatMoney'
import { translate } from '../../../i18n/translate'
import { Select, TextArea, TextInput } from '../../../ui/forms/inputs'
import { NamedItem } from '../../../ui/lists/NamedItem'
import { LineNumberInput, RemoveLineButton } from '../lineList'
import type { Change } from '../orderDraft'
import type { PartLineState } from '../orderLines'
import { markupPresets, removePartLine, setPartMarkup, setPartPurchasePrice, setPartSalePrice, updatePartLine } from './partLines'

interface PartLineRowProps {
  line: PartLineState
  onChange: Change<PartLineState[]>
}

/** Redrawn only when its own line changes: an order may have hundreds. */
export const PartLineRow = memo(function PartLineRow({ line, onChange }: PartLineRowProps) {
  const { key, Quantity, PurchasePrice, MarkupPercent, SalePrice, lacksPrice } = line
  return (
    <NamedItem name={line.Name || translate('Запчасть')} className="part-line border-b border-line">
      {line.isManual ? <TypedPart line={line} onChange={onChange} /> : <KnownPart line={line} />}
      <FigureField
        label={translate('Кол-во')}
        integer
        correct={(typed) => Math.max(typed ?? 1, 1)}
        value={Quantity}
        onChange={(quantity) => onChange(updatePartLine(key, { Quantity: quantity ?? 1 }))}
      />
      <PriceField label={translate('Закуп.')} value={PurchasePrice} onChange={(price) => onChange(setPartPurchasePrice(key, price))} />
      <label className={`${figureLook} @max-[36em]:hidden`}>
        <Caption>{translate('Наценка')}</Caption>
        <Select
          compact
          aria-label={translate('Наценка')}
          value={MarkupPercent}
          onChange={({ target }) => onChange(setPartMarkup(key, Number(target.value)))}
        >
          <option value={0}>—</option>
          {markupPresets.map((markup) => (
            <option key={markup} value={markup}>
              {markup}%
            </option>
          ))}
        </Select>
      </label>
      <PriceField label={translate('Продажа')} invalid={lacksPrice} value={SalePrice} onChange={(price) => onChange(setPartSalePrice(key, price))} />
      <p className={figureLook}>
        <Caption>{translate('Сумма')}</Caption>
        <span className="flex h-control-sm items-center self-end text-end font-semibold whitespace-nowrap">
          {lacksPrice ? (
            <span className="text-xs/3.5 font-normal whitespace-normal text-error-ink">{translate('Укажите цену')}</span>
          ) : (
            formatMoney(partLineSaleAmount(line))
          )}
        </span>
      </p>
      <RemoveLineButton title={translate('Удалить запчасть')} onRemove={() => onChange(removePartLine(key))} />
    </NamedItem>
  )
})

const figureLook = 'flex min-w-0 flex-col gap-1'

/** Gives way to the caption of the column where there is one. */
const Caption = ({ children }: { children: string }) => <span className="text-xs text-muted @min-[55em]:hidden">{children}</span>

const FigureField = ({ label, ...input }: ComponentProps<typeof LineNumberInput> & { label: string }) => (
  <label className={`relative ${figureLook}`}>
    <Caption>{label}</Caption>
    <LineNumberInput aria-label={label} className="@min-[55em]:px-1.5" {...input} />
  </label>
)

interface PriceFieldProps {
  label: string
  invalid?: boolean
  value: number
  onChange: (price: number) => void
}

const PriceField = ({ value, onChange, ...field }: PriceFieldProps) => (
  <FigureField placeholder={formatMoney(0)} value={value || null} onChange={(price) => onChange(price ?? 0)} {...field} />
)

const nameLook = 'col-span-full row-start-1 me-9 @min-[36em]:col-span-3 @min-[36em]:me-0 @min-[55em]:col-auto @min-[55em]:row-auto'

function TypedPart({ line, onChange }: PartLineRowProps) {
  const holds = (field: 'Article' | 'Brand' | 'Name', label: string) => ({
    'aria-label': label,
    placeholder: label,
    value: line[field],
    onChange: ({ target }: { target: { value: string } }) => onChange(updatePartLine(line.key, { [field]: target.value.replace(/\s*\n\s*/g, ' ') })),
  })
  return (
    <>
      <TextInput compact {...holds('Article', translate('Артикул'))} />
      <TextInput compact {...holds('Brand', translate('Бренд'))} />
      {/* What tells two parts apart, such as "левый", stands at the end of a name. */}
      <TextArea
        rows={1}
        maxLength={NAME_LENGTH}
        // Without a name the line isn't stored, and its price would be missing on the papers. The order is stored all the same.
        aria-invalid={!line.Name.trim() && partLineSaleAmount(line) > 0}
        className={`field-name w-auto ${nameLook}`}
        onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        {...holds('Name', translate('Название'))}
      />
    </>
  )
}

const KnownPart = ({ line: { Article, Brand, Name } }: { line: PartLineState }) => (
  <>
    <p className="col-span-full -mt-2 text-muted @min-[36em]:contents @min-[55em]:text-ink">
      <span className="wrap-anywhere">{Article}</span>
      {Article && Brand && <span className="@min-[36em]:hidden"> · </span>}
      <span className="wrap-anywhere">{Brand}</span>
    </p>
    <p className={`${nameLook} font-semibold wrap-break-word @min-[55em]:font-normal`}>{Name}</p>
  </>
)

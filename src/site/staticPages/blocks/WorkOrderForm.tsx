/*
 * Draws a blank work order for printing, made of labelled lines and two empty tables. Blanks and
 * BlankTable get nothing but labels, columns and row counts, so the form can be changed in
 * WorkOrderForm alone.
 */
import { WideBlock } from '../../WideBlock'

/**
 * Together with PART_ROWS this sets the length of the sheet: 8 and 6 make 14 empty rows, and more
 * of them may push the signatures onto a second page.
 */
const WORK_ROWS = 8
const PART_ROWS = 6

/** An empty work order for filling in by hand. Printed, the page is this sheet alone. */
export const WorkOrderForm = () => (
  <>
    <button type="button" data-print className="button button-primary invisible mb-4">
      Распечатать бланк
    </button>
    <section aria-label="Бланк заказ-наряда" className="printed-sheet">
      <WideBlock>
        <div className="min-w-[620px] print:min-w-0">
          <p className="text-center text-base font-semibold">Заказ-наряд № ________ от «___» ____________ 20___ г.</p>
          <Blanks labels={['Исполнитель', 'Адрес, телефон']} />
          <Blanks labels={['Заказчик', 'Телефон', 'Автомобиль', 'Госномер', 'VIN', 'Пробег, км']} />
          <Blanks labels={['Причина обращения']} />
          <BlankTable caption="Работы" columns={['Наименование', 'Норма, ч', 'Цена, ₽', 'Сумма, ₽', 'Мастер']} rows={WORK_ROWS} />
          <BlankTable caption="Запчасти и материалы" columns={['Наименование, артикул', 'Кол-во', 'Цена, ₽', 'Сумма, ₽', 'Чья']} rows={PART_ROWS} />
          <Blanks labels={['Итого к оплате, ₽', 'Готовность к (дата и время)']} />
          <p className="mt-3">С перечнем работ, их стоимостью и сроком согласен.</p>
          <Blanks labels={['Заказчик (подпись)', 'Мастер-приёмщик (подпись)']} />
        </div>
      </WideBlock>
    </section>
    <script src="/zakaz-naryad/print.js" defer />
  </>
)

/**
 * Several labels stand two to a row, so the six about customer and car take three rows, while a
 * single label gets the full width. The empty span grows to fill what the label leaves and is the
 * line to write on.
 */
const Blanks = ({ labels }: { labels: string[] }) => (
  <div className={`mt-3 grid gap-x-6 gap-y-2 ${labels.length > 1 ? 'grid-cols-2' : ''}`}>
    {labels.map((label) => (
      <p key={label} className="flex min-w-0 items-end gap-2">
        {label}
        <span className="h-5 min-w-6 grow border-b border-current" />
      </p>
    ))}
  </div>
)

/**
 * The first column takes half the width for the name, and the others share the rest. A
 * non-breaking space gives the empty cells a line of height. Column titles are keys and must
 * differ within a table.
 */
const BlankTable = ({ caption, columns, rows }: { caption: string; columns: string[]; rows: number }) => (
  <table className="mt-4">
    <caption className="pb-1 text-start font-semibold">{caption}</caption>
    <thead>
      <tr>
        {columns.map((column, place) => (
          <th key={column} scope="col" className={place === 0 ? 'w-1/2' : ''}>
            {column}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {Array.from({ length: rows }, (_, row) => (
        <tr key={row}>
          {columns.map((column) => (
            <td key={column}>&nbsp;</td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
)

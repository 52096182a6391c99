/*
 * Renders the two norm-hour calculators as plain forms with their first results already filled in.
 * The figures come from rate and job, the same functions that calculatorScript calls in the
 * browser. Markup and script meet in the element ids: the script reads fields by id and writes
 * each result into the element whose id is its key. An id changed here must change in normHour and
 * calculatorScript too.
 */
import type { ReactNode } from 'react'
import { FieldChevron } from '../../../ui/forms/inputs'
import { job, type PayMode, rate, usualMasterFigures } from './normHour'

// The script of the page reckons anew with every keystroke. What stands here first, it finds reckoned already.

const rateFields = { fixed: '180 000', payroll: '320 000', profit: '100 000', posts: '3', days: '22', hours: '9', load: '70' }

/**
 * Has no script tag of its own: the one in JobCalculator serves both forms, and that script looks
 * up both of them as it starts. The two calculators therefore belong on the same page. The warning
 * starts hidden, and the script shows it once it has text.
 */
export function RateCalculator() {
  const results = rate(rateFields)
  return (
    <Calculator id="calc-rate">
      <Fields>
        <NumberField id="r-fixed" label="Постоянные расходы, ₽" value={rateFields.fixed} />
        <NumberField id="r-payroll" label="Зарплаты, ₽" value={rateFields.payroll} />
        <NumberField id="r-profit" label="Желаемая прибыль, ₽" value={rateFields.profit} />
        <NumberField id="r-posts" label="Постов" value={rateFields.posts} />
        <NumberField id="r-days" label="Рабочих дней" value={rateFields.days} />
        <NumberField id="r-hours" label="Часов в день" value={rateFields.hours} />
        <NumberField id="r-load" label="Загрузка постов, %" value={rateFields.load} />
      </Fields>
      <Results id="r-out" label="Цена нормо-часа" value={results['r-out']}>
        <Result id="r-need" label="Нужно заработать" value={results['r-need']} />
        <Result id="r-cap" label="Всего часов на постах" value={results['r-cap']} />
        <Result id="r-sell" label="Из них удастся продать" value={results['r-sell']} />
        <Result id="r-full" label="Ставка при полной загрузке" value={results['r-full']} />
      </Results>
      <output id="r-warn" hidden className="notice notice-warning mx-5 mb-5 block" />
    </Calculator>
  )
}

/**
 * Coefficient and mode aren't handed to their selects, which start at their first option. They
 * must therefore equal the first entries of coefficients and payModes, '1' and 'percent', or the
 * first results won't match what the form shows.
 */
const jobFields = { norm: '2', coefficient: '1', rate: '1 500', mode: 'percent', master: String(usualMasterFigures.percent) }

/**
 * The value is what job receives, with a decimal point; the label is for reading, with a comma.
 */
const coefficients = [
  ['1', 'Обычная работа — 1'],
  ['1.25', 'Закисший крепёж — 1,25'],
  ['1.5', 'Тесно под капотом — 1,5'],
  ['2', 'Тяжёлая техника — 2'],
] as const

/**
 * On a change of mode the script puts the usual figure for that mode into the master's field. The
 * change event then bubbles up to the form, where the results are worked out from the new figure.
 */
const payModes: [PayMode, string][] = [
  ['percent', 'Процент от цены'],
  ['hourly', 'Рублей за нормо-час'],
  ['fixed', 'Рублей за работу'],
]

export function JobCalculator() {
  const results = job(jobFields)
  return (
    <Calculator id="calc-job">
      <Fields>
        <NumberField id="j-norm" label="Норма времени, ч" value={jobFields.norm} />
        <ChoiceField id="j-coef" label="Коэффициент" options={coefficients} />
        <NumberField id="j-rate" label="Цена нормо-часа, ₽" value={jobFields.rate} />
        <ChoiceField id="j-mode" label="Оплата мастера" options={payModes} />
        <NumberField id="j-master" label="Сколько получает мастер" value={jobFields.master} />
      </Fields>
      <Results id="j-out" label="Клиент платит" value={results['j-out']}>
        <Result id="j-hours" label="Часов в счёте" value={results['j-hours']} />
        <Result id="j-pay" label="Мастеру" value={results['j-pay']} />
        <Result id="j-left" label="Остаётся сервису" value={results['j-left']} />
      </Results>
      <script src="/kalkulyator-normo-chasa/calculator.js" defer />
    </Calculator>
  )
}

/**
 * The script listens on the form and not on single fields, since their input events bubble up to
 * it.
 */
const Calculator = ({ id, children }: { id: string; children: ReactNode }) => (
  <form id={id} className="card p-0">
    {children}
  </form>
)

const Fields = ({ children }: { children: ReactNode }) => <div className="grid items-end gap-x-5 gap-y-4 p-5 sm:grid-cols-2 md:grid-cols-3">{children}</div>

interface FieldProps {
  id: string
  label: string
}

/**
 * With defaultValue React sets the first figure and leaves the field free for typing. The input is
 * of the text type, as a number input wouldn't accept '180 000' with its space.
 */
const NumberField = ({ id, label, value }: FieldProps & { value: string }) => (
  <label className="form-field text-sm">
    <span className="font-medium">{label}</span>
    <input id={id} defaultValue={value} inputMode="decimal" autoComplete="off" className="field field-number max-w-none" />
  </label>
)

const ChoiceField = ({ id, label, options }: FieldProps & { options: readonly (readonly [value: string, label: string])[] }) => (
  <label className="form-field text-sm">
    <span className="font-medium">{label}</span>
    <span className="select">
      <select id={id} className="field">
        {options.map(([value, text]) => (
          <option key={value} value={value}>
            {text}
          </option>
        ))}
      </select>
      <FieldChevron />
    </span>
  </label>
)

interface ResultProps extends FieldProps {
  value: string
}

/** The figure that one has come for, and below it those that lead there. */
const Results = ({ id, label, value, children }: ResultProps & { children: ReactNode }) => (
  <div className="rounded-b-panel border-t border-line p-5">
    <p className="flex flex-wrap items-baseline justify-between gap-x-4 font-semibold">
      {label}
      <output id={id} className="text-2xl whitespace-nowrap text-accent-ink">
        {value}
      </output>
    </p>
    <dl className="mt-2 text-sm">{children}</dl>
  </div>
)

/**
 * A plain dd, unlike the output element in Results. Output is a live region, so screen readers
 * announce the main figure and not every step towards it.
 */
const Result = ({ id, label, value }: ResultProps) => (
  <div className="flex justify-between gap-4 py-1">
    <dt className="text-muted">{label}</dt>
    <dd id={id} className="whitespace-nowrap">
      {value}
    </dd>
  </div>
)

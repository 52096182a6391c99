import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { Notice } from '../../ui/feedback/Notice'

/** Explains the marks that each contract fills in. They are the same in every language. */
export const TemplatePlaceholdersHelp = () => (
  <Notice isSilent>
    <h3 className="font-semibold">{translate('Шаблон с автоподстановкой')}</h3>
    <p className="mt-1">{translate('При генерации договора следующие метки будут автоматически заменены на значения из заказа:')}</p>
    <ul className="mt-2 list-disc ps-5">
      <li>
        <Mark>{'<СУММА>'}</Mark>{' '}
        {translate('— итоговая сумма числом и прописью (например: 20 310,00 ( двадцать тысяч триста десять ) рублей 00 копеек)')}
      </li>
      <li>
        <Mark>{'<ДАТА_ОКОНЧАНИЯ>'}</Mark> {translate('— дата окончания договора (дата заказа + 1 год)')}
      </li>
    </ul>
  </Notice>
)

const Mark = ({ children }: { children: ReactNode }) => (
  <code dir="ltr" className="font-semibold">
    {children}
  </code>
)

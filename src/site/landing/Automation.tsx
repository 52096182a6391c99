import { currentLanguage, DEFAULT_LANGUAGE } from '../../i18n/languages'
import { translate } from '../../i18n/translate'
import { SiteHeadingRow, SiteSection } from '../SiteSection'
import { automationProcesses, manualVsProgramRows } from './landingContent'

/** What nobody in the shop has to do by hand any more. */
export function Automation() {
  return (
    <SiteSection className="pt-0">
      <SiteHeadingRow title={translate('Автоматизация автосервиса: что перестаёт делаться руками')} />
      <p className="max-w-[75ch] text-base">
        {translate('Автоматизация — это когда данные вводят один раз, а цифры появляются сами. Вот что вы перестанете делать вручную.')}
      </p>
      <table className="mt-5 w-full text-base">
        <thead className="max-sm:sr-only">
          <tr className="kicker border-b border-line text-start">
            <th className="w-1/2 py-2 pe-6 text-start font-semibold">{translate('Было вручную')}</th>
            <th className="py-2 text-start font-semibold">{translate('В программе')}</th>
          </tr>
        </thead>
        <tbody className="divide-y divide-line">
          {manualVsProgramRows.map(({ manual, auto }) => (
            <tr key={manual} className="align-baseline max-sm:flex max-sm:flex-col max-sm:py-2.5">
              <td className="text-muted sm:py-2.5 sm:pe-6">{translate(manual)}</td>
              <td className="sm:py-2.5">{translate(auto)}</td>
            </tr>
          ))}
        </tbody>
      </table>
      {currentLanguage() === DEFAULT_LANGUAGE && <Processes />}
    </SiteSection>
  )
}

/** In Russian only. */
function Processes() {
  return (
    <div className="mt-8 max-w-[75ch] text-base">
      <h3 className="text-lg font-semibold">Какие процессы можно автоматизировать в автосервисе</h3>
      <ul className="my-3 flex list-disc flex-col gap-1.5 ps-6 marker:text-faint">
        {automationProcesses.map(([process, text]) => (
          <li key={process}>
            <b className="font-semibold">{process}.</b> {text}
          </li>
        ))}
      </ul>
      <p>Клиентам программа SMS и сообщений не отправляет: напомнить о следующем визите остаётся делом приёмщика.</p>
    </div>
  )
}

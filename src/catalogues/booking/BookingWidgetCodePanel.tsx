import { IconCheck, IconCopy } from '@tabler/icons-react'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { announce } from '../../ui/announce'
import { Button, LinkButton } from '../../ui/buttons/Button'
import { Card, CardTitle } from '../../ui/Card'
import { TextArea } from '../../ui/forms/inputs'
import { usePassing } from '../../ui/usePassing'
import { buildWidgetSnippet } from './buildWidgetSnippet'

interface BookingWidgetCodePanelProps {
  /** Somebody has asked for the code: it is marked, ready to be copied. */
  autoFocus?: boolean
  onHide: () => void
}

/** Gives out the code with which a shop puts the booking button on its website. */
export function BookingWidgetCodePanel({ autoFocus, onHide }: BookingWidgetCodePanelProps) {
  const { accountId } = useNav()
  const snippet = buildWidgetSnippet(accountId)
  const [outcome, showOutcome] = usePassing<'copied' | 'failed'>()

  async function copy() {
    try {
      await navigator.clipboard.writeText(snippet)
      showOutcome('copied')
      announce(translate('Скопировано'))
    } catch {
      showOutcome('failed')
    }
  }

  return (
    <Card className="flex flex-col gap-3">
      <div className="title-line">
        <CardTitle className="pt-1">{translate('Виджет онлайн-записи на сайт')}</CardTitle>
        <Button variant="ghost" size="sm" onClick={onHide}>
          {translate('Скрыть')}
        </Button>
      </div>
      <p>
        {translate(
          'Вставьте этот код на свой сайт — появится кнопка «Записаться на сервис», заявки клиентов будут приходить в этот раздел.',
        )}
      </p>
      <TextArea
        readOnly
        autoFocus={autoFocus}
        rows={6}
        dir="ltr"
        spellCheck={false}
        aria-label={translate('Код виджета')}
        data-telemetry-id="booking.widget-code"
        value={snippet}
        onFocus={({ target }) => target.select()}
        className="font-mono text-xs whitespace-pre touch:text-base"
      />
      <div className="flex flex-wrap items-center gap-2">
        <Button variant="primary" aria-label={translate('Скопировать код')} data-telemetry-id="booking.widget-copy" onClick={() => void copy()}>
          {outcome === 'copied' ? <IconCheck stroke={2} /> : <IconCopy stroke={2} />}
          {outcome === 'copied' ? translate('Скопировано') : translate('Скопировать код')}
        </Button>
        <LinkButton to="/docs/booking/widget" variant="ghost">
          {translate('Подробная инструкция')}
        </LinkButton>
        {outcome === 'failed' && (
          <p role="alert" className="w-full text-error-ink">
            {translate('Не удалось скопировать — выделите код в поле и скопируйте вручную.')}
          </p>
        )}
      </div>
      <p className="text-xs text-muted">
        {translate('Куда вставить: Тильда — блок «HTML-код», WordPress — блок «Произвольный HTML», свой сайт — перед тегом </body>.')}
      </p>
    </Card>
  )
}

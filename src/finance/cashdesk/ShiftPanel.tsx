import { type CashOperation, type CashShift, CashOperationType } from '../../../records/finance'
import { formatDate } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { Card, CardTitle, Kicker } from '../../ui/Card'
import { useOpenedDialog } from '../../ui/dialogs/useOpenedDialog'
import { KeyFigure } from '../../ui/KeyFigure'
import { signedAmount } from './cashAmounts'
import { CashOperationDialog } from './CashOperationDialog'
import { CloseShiftDialog } from './CloseShiftDialog'
import { OpenShiftDialog } from './OpenShiftDialog'

interface ShiftPanelProps {
  /** Null while none is open. */
  shift: CashShift | null
  /** The cash desk's address at the back end. */
  path: string
  onRecorded: (operation: CashOperation) => void
  /** Something was stored or refused, or the figures should be fresh. */
  onChange: () => void
}

/** A dialog belongs to the shift for which it was opened, even if somebody closes that meanwhile. */
type OpenedDialog = { asks: 'opening' } | { asks: 'closing'; shift: CashShift } | { asks: 'operation'; shift: CashShift; type: CashOperationType }

/** What should be in the desk, and everything that can be done there. */
export function ShiftPanel({ shift, path, onRecorded, onChange }: ShiftPanelProps) {
  const { open, close, show } = useOpenedDialog<OpenedDialog>()

  function askForClosing(present: CashShift) {
    open({ asks: 'closing', shift: present })
    // What is counted is compared with all that others have recorded by now.
    onChange()
  }

  const answers = {
    onSaved: onChange,
    onClose() {
      close()
      onChange()
    },
  }

  return (
    <div className="order-last max-sm:contents lg:sticky lg:top-4">
      <Card className="around-dialog max-sm:order-last">
        {shift ? (
          <OpenShift shift={shift} onOperation={(type) => open({ asks: 'operation', shift, type })} onClosing={() => askForClosing(shift)} />
        ) : (
          <>
            <Kicker>{translate('Касса')}</Kicker>
            <CardTitle className="mt-2">{translate('Смена не открыта')}</CardTitle>
            <p className="mt-1 text-muted">{translate('Откройте смену, чтобы вносить приход, расход и инкассацию.')}</p>
            <div className="phone-bar sm:mt-4">
              <Button variant="primary" block data-telemetry-id="cashdesk.open-shift" onClick={() => open({ asks: 'opening' })}>
                {translate('Открыть смену')}
              </Button>
            </div>
          </>
        )}
      </Card>
      {show((dialog) => {
        switch (dialog.asks) {
          case 'opening':
            return <OpenShiftDialog path={`${path}/shifts/open`} {...answers} />
          case 'closing':
            return <CloseShiftDialog shift={shift?.Id === dialog.shift.Id ? shift : dialog.shift} path={path} onOutdated={onChange} {...answers} />
          case 'operation':
            return <CashOperationDialog path={`${path}/shifts/${dialog.shift.Id}/transactions`} type={dialog.type} {...answers} onSaved={onRecorded} />
        }
      })}
    </div>
  )
}

interface OpenShiftProps {
  shift: CashShift
  onOperation: (type: CashOperationType) => void
  onClosing: () => void
}

const OpenShift = ({ shift, onOperation, onClosing }: OpenShiftProps) => (
  <>
    <Kicker>{translate('Смена от {date}', { date: formatDate(shift.OpenedAt) })}</Kicker>
    <div className="mt-2">
      <KeyFigure>{formatMoneyRub(shift.ExpectedBalance)}</KeyFigure>
    </div>
    <p className="text-muted">{translate('Ожидаемый остаток в кассе')}</p>
    <dl className="my-4 flex flex-col gap-2 border-y border-line py-4">
      <ShiftSummaryLine label={translate('На начало')} value={formatMoneyRub(shift.OpeningBalance)} />
      <ShiftSummaryLine label={translate('Поступления')} value={signedAmount(CashOperationType.Income, shift.TotalIncome)} />
      <ShiftSummaryLine label={translate('Расходы')} value={signedAmount(CashOperationType.Expense, shift.TotalExpense)} />
      <ShiftSummaryLine label={translate('Инкассация')} value={signedAmount(CashOperationType.Collection, shift.TotalCollection)} />
      <ShiftSummaryLine label={translate('Операций')} value={String(shift.Transactions.length)} />
    </dl>
    <div className="flex flex-col gap-2">
      <div className="phone-bar flex-wrap *:grow">
        <Button variant="primary" data-telemetry-id="cashdesk.operation" onClick={() => onOperation(CashOperationType.Income)}>
          {translate('Поступление')}
        </Button>
        <Button data-telemetry-id="cashdesk.operation" onClick={() => onOperation(CashOperationType.Expense)}>
          {translate('Расход')}
        </Button>
      </div>
      <Button block data-telemetry-id="cashdesk.operation" onClick={() => onOperation(CashOperationType.Collection)}>
        {translate('Инкассация')}
      </Button>
      <Button variant="ghost" block onClick={onClosing}>
        {translate('Закрыть смену')}
      </Button>
    </div>
  </>
)

const ShiftSummaryLine = ({ label, value }: { label: string; value: string }) => (
  <div className="flex flex-wrap justify-between gap-x-3">
    <dt className="text-muted">{label}</dt>
    <dd className="ms-auto whitespace-nowrap">
      <bdi>{value}</bdi>
    </dd>
  </div>
)

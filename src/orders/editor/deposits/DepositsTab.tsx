import { IconPencil, IconPlus } from '@tabler/icons-react'
import { depositsTotal } from '../../../../records/lineAmounts'
import type { OrderDeposit } from '../../../../records/orders'
import { findAdded } from '../../../core/findAdded'
import { saveAmong } from '../../../core/saveAmong'
import type { Loaded } from '../../../core/useLoaded'
import { formatDateTime } from '../../../i18n/formatDate'
import { formatMoneyRub } from '../../../i18n/formatMoney'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/buttons/Button'
import { DeleteButton } from '../../../ui/buttons/DeleteButton'
import { IconButton } from '../../../ui/buttons/IconButton'
import { CardTitle } from '../../../ui/Card'
import { useOpenedDialog } from '../../../ui/dialogs/useOpenedDialog'
import { EmptyState } from '../../../ui/feedback/EmptyState'
import { LoadError } from '../../../ui/feedback/LoadError'
import { Skeleton } from '../../../ui/feedback/Skeleton'
import { Cell, HeaderCell, Row, Table } from '../../../ui/lists/table'
import { DepositDialog } from './DepositDialog'

interface DepositsTabProps {
  /** The deposits' address at the back end. */
  path: string
  deposits: Loaded<OrderDeposit[]>
}

/** What the client has paid in advance. Every change is stored at once. */
export function DepositsTab({ path, deposits: { data, loading, error, reload, setData } }: DepositsTabProps) {
  const editor = useOpenedDialog<OrderDeposit | null>()

  return (
    <div className="@container">
      <div className="flex flex-wrap items-center justify-between gap-3 border-b border-line p-4">
        <CardTitle>{translate('Задатки клиента')}</CardTitle>
        <Button variant="dashed" onClick={() => editor.open(null)}>
          <IconPlus stroke={2} />
          {translate('Добавить задаток')}
        </Button>
      </div>
      {loading && <Skeleton rows={3} className="p-4" />}
      {error && (
        <LoadError onRetry={reload} className="m-4">
          {error}
        </LoadError>
      )}
      {data?.length === 0 && (
        <EmptyState
          title={translate('Задатков пока нет')}
          hint={translate('Добавьте предоплату клиента — она вычтется из суммы к оплате.')}
        />
      )}
      {data && data.length > 0 && (
        <DepositTable
          deposits={data}
          path={path}
          onEdit={editor.open}
          onDeleted={({ Id }) => {
            setData((known) => known.filter((deposit) => deposit.Id !== Id))
            editor.closeIf((deposit) => deposit?.Id === Id)
          }}
        />
      )}
      {editor.show((deposit) => (
        <DepositDialog
          path={path}
          deposit={deposit}
          findAnother={findAdded({ data, setData }, ({ Amount, CreatedAt }) =>
            translate('Уже записан задаток {amount} от {date}', { amount: formatMoneyRub(Amount), date: formatDateTime(CreatedAt) }),
          )}
          onClose={editor.close}
          onSaved={(saved) => setData((known) => saveAmong(known, saved))}
        />
      ))}
    </div>
  )
}

interface DepositTableProps {
  deposits: OrderDeposit[]
  path: string
  onEdit: (deposit: OrderDeposit) => void
  onDeleted: (deposit: OrderDeposit) => void
}

const DepositTable = ({ deposits, path, onEdit, onDeleted }: DepositTableProps) => (
  <Table className="@max-[16em]:block @max-[16em]:*:block">
    <thead className="@max-[16em]:hidden!">
      <tr>
        <HeaderCell align="right" className="@min-[25em]:w-px">
          {translate('Сумма')}
        </HeaderCell>
        <HeaderCell className="@max-[25em]:hidden">{translate('Дата')}</HeaderCell>
        <HeaderCell />
      </tr>
    </thead>
    <tbody>
      {deposits.map((deposit) => (
        <Row key={deposit.Id} className={wrapping}>
          <Cell isRowHeader align="right" className="font-semibold whitespace-nowrap @max-[16em]:text-start">
            {formatMoneyRub(deposit.Amount)}
            <p className="text-xs font-normal whitespace-normal text-muted @min-[25em]:hidden">
              <bdi>{formatDateTime(deposit.CreatedAt)}</bdi>
            </p>
          </Cell>
          <Cell className="@max-[25em]:hidden">
            <bdi>{formatDateTime(deposit.CreatedAt)}</bdi>
          </Cell>
          <Cell align="right" className="ms-auto ps-0 whitespace-nowrap">
            <IconButton title={translate('Редактировать')} onClick={() => onEdit(deposit)}>
              <IconPencil />
            </IconButton>
            <DeleteButton
              title={translate('Удалить')}
              question={translate('Удалить задаток?')}
              path={`${path}/${deposit.Id}`}
              onDeleted={() => onDeleted(deposit)}
            />
          </Cell>
        </Row>
      ))}
    </tbody>
    <tfoot className="border-t border-line font-semibold">
      <tr className={wrapping}>
        <Cell align="right" className="whitespace-nowrap @max-[16em]:text-start">
          {formatMoneyRub(depositsTotal(deposits))}
        </Cell>
        <Cell colSpan={2} className="@max-[16em]:px-4 @max-[16em]:pt-0">
          {translate('Всего внесено')}
        </Cell>
      </tr>
    </tfoot>
  </Table>
)

/** In the narrowest place the buttons stand below a long amount. */
const wrapping = '@max-[16em]:flex @max-[16em]:flex-wrap @max-[16em]:items-baseline'

import { IconPencil, IconPlus } from '@tabler/icons-react'
import { useState } from 'react'
import { depositsTotal } from '../../../../records/lineAmounts'
import type { OrderDeposit } from '../../../../records/orders'
import { saveAmong } from '../../../core/saveAmong'
import type { useLoaded } from '../../../core/useLoaded'
import { formatDateTime } from '../../../i18n/formatDate'
import { formatMoneyRub } from '../../../i18n/formatMoney'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/Button'
import { CardTitle } from '../../../ui/Card'
import { DeleteButton } from '../../../ui/DeleteButton'
import { EmptyState } from '../../../ui/EmptyState'
import { ErrorBox } from '../../../ui/ErrorBox'
import { IconButton } from '../../../ui/IconButton'
import { Skeleton } from '../../../ui/Skeleton'
import { Cell, HeaderCell, Row, Table } from '../../../ui/table'
import { DepositDialog } from './DepositDialog'

interface DepositsTabProps {
  /** The deposits' address at the back end. */
  path: string
  deposits: ReturnType<typeof useLoaded<OrderDeposit[]>>
}

/** What the client has paid in advance. Every change is stored at once. */
export function DepositsTab({ path, deposits: { data, loading, error, setData } }: DepositsTabProps) {
  const [edited, setEdited] = useState<{ deposit: OrderDeposit | null } | null>(null)

  return (
    <>
      <div className="flex flex-wrap items-center justify-between gap-3 border-b border-line p-4">
        <CardTitle>{translate('Задатки клиента')}</CardTitle>
        <Button variant="dashed" onClick={() => setEdited({ deposit: null })}>
          <IconPlus stroke={2} />
          {translate('Добавить задаток')}
        </Button>
      </div>
      {edited && (
        <DepositDialog
          path={path}
          deposit={edited.deposit}
          onClose={() => setEdited(null)}
          onSaved={(saved) => setData((known) => saveAmong(known ?? [], saved))}
        />
      )}
      {loading && <Skeleton rows={3} className="p-4" />}
      {error && <ErrorBox className="m-4">{error}</ErrorBox>}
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
          onEdit={(deposit) => setEdited({ deposit })}
          onDeleted={({ Id }) => setData((known) => known && known.filter((deposit) => deposit.Id !== Id))}
        />
      )}
    </>
  )
}

interface DepositTableProps {
  deposits: OrderDeposit[]
  path: string
  onEdit: (deposit: OrderDeposit) => void
  onDeleted: (deposit: OrderDeposit) => void
}

const DepositTable = ({ deposits, path, onEdit, onDeleted }: DepositTableProps) => (
  <Table>
    <thead>
      <tr>
        <HeaderCell align="right" className="w-px">
          {translate('Сумма')}
        </HeaderCell>
        <HeaderCell className="max-sm:hidden">{translate('Дата')}</HeaderCell>
        <HeaderCell />
      </tr>
    </thead>
    <tbody>
      {deposits.map((deposit) => (
        <Row key={deposit.Id}>
          <Cell align="right" className="font-semibold whitespace-nowrap">
            {formatMoneyRub(deposit.Amount)}
            <p className="text-xs font-normal text-muted sm:hidden">{formatDateTime(deposit.CreatedAt)}</p>
          </Cell>
          <Cell className="max-sm:hidden">{formatDateTime(deposit.CreatedAt)}</Cell>
          <Cell align="right" className="whitespace-nowrap">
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
      <tr>
        <Cell align="right" className="whitespace-nowrap">
          {formatMoneyRub(depositsTotal(deposits))}
        </Cell>
        <Cell colSpan={2}>{translate('Всего внесено')}</Cell>
      </tr>
    </tfoot>
  </Table>
)

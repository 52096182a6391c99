import { IconTrash } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import type { CashOperation, CashShift } from '../../../records/finance'
import { formatDateTime } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { IconButton } from '../../ui/buttons/IconButton'
import { onSingleClick } from '../../ui/buttons/onSingleClick'
import { useDeletion } from '../../ui/buttons/useDeletion'
import { Card, Kicker } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { ErrorBox } from '../../ui/feedback/ErrorBox'
import { LoadMoreSentinel } from '../../ui/lists/LoadMoreSentinel'
import { Cell, HeaderCell, Row, Table, TableWrap } from '../../ui/lists/table'
import { useDrawnRows } from '../../ui/lists/useDrawnRows'
import { signedAmount } from './cashAmounts'
import { CashOperationTypeBadge } from './CashOperationTypeBadge'

interface ShiftOperationsProps {
  /** Null while none is open. */
  shift: CashShift | null
  /** The cash desk's address at the back end. */
  path: string
  /** Why an operation wasn't deleted. */
  refusal: string
  onDeleted: (operationId: string) => void
  onRefused: (reason: string) => void
}

/** What has come in and gone out since the shift was opened. */
export function ShiftOperations({ shift, path, refusal, onDeleted, onRefused }: ShiftOperationsProps) {
  const { drawn, hasMore, drawMore } = useDrawnRows(shift?.Transactions ?? [], shift?.Id)
  return (
    <section className="@container flex flex-col gap-2">
      <Kicker>{translate('Операции смены')}</Kicker>
      {/* Stays in view: the bin may have been far down. */}
      {refusal && <ErrorBox className="sticky top-3 z-2">{refusal}</ErrorBox>}
      {drawn.length === 0 && (
        <Card>
          <EmptyState title={shift ? translate('Нет операций в текущей смене') : translate('Смена не открыта — операции недоступны')} />
        </Card>
      )}
      {drawn.length > 0 && (
        <TableWrap>
          <Table>
            <thead className="@max-xl:sr-only">
              <tr>
                <HeaderCell>{translate('Тип')}</HeaderCell>
                <HeaderCell align="right">{translate('Сумма')}</HeaderCell>
                <HeaderCell>{translate('Описание')}</HeaderCell>
                <HeaderCell>{translate('Кто / когда')}</HeaderCell>
                <HeaderCell />
              </tr>
            </thead>
            <tbody>
              {drawn.map((operation) => (
                <OperationRow key={operation.Id} operation={operation}>
                  <DeleteOperationButton
                    path={`${path}/shifts/${shift?.Id}/transactions/${operation.Id}`}
                    onDeleted={() => onDeleted(operation.Id)}
                    onRefused={onRefused}
                  />
                </OperationRow>
              ))}
            </tbody>
          </Table>
        </TableWrap>
      )}
      <LoadMoreSentinel hasMore={hasMore} loading={false} onLoadMore={drawMore} />
    </section>
  )
}

/** On phones the cells of a row stand in three lines: type and amount, then what for, then who and when, with the bin. */
const OperationRow = ({ operation, children }: { operation: CashOperation; children: ReactNode }) => (
  <Row className="@max-xl:flex @max-xl:flex-wrap @max-xl:items-baseline @max-xl:gap-x-2 @max-xl:px-3 @max-xl:py-2 @max-xl:*:p-0">
    <Cell>
      <CashOperationTypeBadge type={operation.Type} />
    </Cell>
    <Cell align="right" className="font-semibold whitespace-nowrap @max-xl:ms-auto">
      <bdi>{signedAmount(operation.Type, operation.Amount)}</bdi>
    </Cell>
    <Cell isRowHeader className="wrap-anywhere @max-xl:basis-full @max-xl:pt-1">
      {operation.Description}
    </Cell>
    <Cell className="@max-xl:flex-1 @max-xl:text-xs @max-xl:text-muted">
      <span className="wrap-anywhere @max-xl:me-2 @max-xl:inline-block">{operation.PerformedByName}</span>
      <span className="@xl:block @xl:text-xs @xl:text-muted">
        <bdi className="whitespace-nowrap">{formatDateTime(operation.CreatedAt)}</bdi>
      </span>
    </Cell>
    <Cell align="right">{children}</Cell>
  </Row>
)

interface DeleteOperationButtonProps {
  path: string
  onDeleted: () => void
  onRefused: (reason: string) => void
}

/** It asks no question, so a press deletes one operation at most, whatever moves under the pointer or gets the focus next. */
function DeleteOperationButton(deletion: DeleteOperationButtonProps) {
  const { deleting, remove } = useDeletion({ ...deletion, failureText: translate('Ошибка при удалении') })
  return (
    <IconButton
      title={translate('Удалить')}
      disabled={deleting}
      onClick={onSingleClick(() => void remove())}
    >
      <IconTrash />
    </IconButton>
  )
}

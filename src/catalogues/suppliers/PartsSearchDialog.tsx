import { type FormEvent, useState } from 'react'
import type { ApiResponse } from '../../../records/api'
import type { SupplierOffer, SupplierSearchResult } from '../../../records/catalogues'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { useTrackOpen } from '../../core/telemetry'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { bringIntoView } from '../../ui/bringIntoView'
import { Button } from '../../ui/buttons/Button'
import { Modal } from '../../ui/dialogs/Modal'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadError } from '../../ui/feedback/LoadError'
import { Notice } from '../../ui/feedback/Notice'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { FoundCount } from '../../ui/feedback/FoundCount'
import { SearchField } from '../../ui/lists/SearchField'
import { OfferList } from './OfferList'
import type { OfferOrder } from './sortOffers'

interface PartsSearchDialogProps {
  open: boolean
  onClose: () => void
  /** Searches at this supplier alone. */
  supplierCode?: string
  supplierName?: string
  /** Without it the offers can only be looked at. */
  onSelect?: (offer: SupplierOffer) => void
}

/**
 * Searches the suppliers' offers. Closing the dialog ends the search; when its owner closes it, after a choice,
 * the next opening shows the same offers again.
 */
export function PartsSearchDialog(props: PartsSearchDialogProps) {
  const [searches, setSearches] = useState(0)
  const [order, setOrder] = useState<OfferOrder>({ sort: 'Name', dir: 'asc' })
  useTrackOpen('form_open', 'orders.parts-search', props.open)

  function close() {
    setSearches(searches + 1)
    props.onClose()
  }

  return <PartsSearch key={searches} {...props} onClose={close} order={order} onOrderChange={setOrder} />
}

interface PartsSearchProps extends PartsSearchDialogProps {
  order: OfferOrder
  onOrderChange: (order: OfferOrder) => void
}

function PartsSearch({ open, onClose, supplierCode, supplierName, ...list }: PartsSearchProps) {
  const path = `${useAccountPath()}/auto-service-supplier-search`
  const [query, setQuery] = useState('')
  const [searching, setSearching] = useState(false)
  const [result, setResult] = useState<SupplierSearchResult | null>(null)
  const [error, setError] = useState('')

  async function search(event?: FormEvent) {
    event?.preventDefault()
    if (!query.trim() || searching) return
    setSearching(true)
    setResult(null)
    setError('')
    const outcome = await outcomeOf(
      searchOffers(path, query.trim(), supplierCode),
      translate('Не удалось выполнить поиск. Проверьте подключение к сети'),
    )
    setSearching(false)
    setResult(outcome.content)
    setError(outcome.error)
  }

  return (
    <Modal
      open={open}
      onClose={onClose}
      title={supplierCode ? translate('Каталог — {name}', { name: supplierName }) : translate('Поиск запчастей')}
      size={supplierCode ? '2xl' : 'full'}
    >
      <div className="flex h-full flex-col gap-4">
        <form onSubmit={(event) => void search(event)} className="flex flex-wrap gap-2">
          <SearchField
            autoFocus
            value={query}
            onChange={setQuery}
            placeholder={translate('Введите артикул или название запчасти')}
            className="grow basis-60"
          />
          <Button type="submit" variant="primary" className="max-sm:grow" loading={searching} busyLabel={translate('Поиск…')} disabled={!query.trim()}>
            {translate('Поиск')}
          </Button>
        </form>
        <FoundCount count={result && result.Results.length} />
        {(searching || result || error) && (
          // Where the dialog is a sheet in the page, this would come up below the window.
          <div ref={bringIntoView} className="flex min-h-0 scroll-mb-32 flex-col gap-4">
            {searching && <Skeleton rows={5} />}
            {error && <LoadError onRetry={() => void search()}>{error}</LoadError>}
            {result && result.Errors.length > 0 && <FailedSuppliers failures={result.Errors} />}
            {result?.Results.length === 0 && (
              <EmptyState
                title={translate('Ничего не найдено')}
                hint={translate('По запросу «{query}» предложений нет. Попробуйте изменить запрос.', { query })}
              />
            )}
            {result && result.Results.length > 0 && <OfferList offers={result.Results} showSupplier={!supplierCode} {...list} />}
          </div>
        )}
      </div>
    </Modal>
  )
}

/** One supplier answers with the bare list. */
async function searchOffers(path: string, query: string, supplierCode?: string): Promise<ApiResponse<SupplierSearchResult>> {
  if (!supplierCode) return apiClient.ask<SupplierSearchResult>(path, { Query: query })
  const reply = await apiClient.ask<SupplierOffer[]>(`${path}/${supplierCode}`, { Query: query })
  return { ...reply, Content: { Results: reply.Content ?? [], Errors: [] } }
}

const FailedSuppliers = ({ failures }: { failures: SupplierSearchResult['Errors'] }) => (
  <Notice tone="warning">
    {translate('Некоторые поставщики не ответили:')}
    <ul>
      {failures.map(({ SupplierCode, SupplierName, Message }) => (
        <li key={SupplierCode}>
          {SupplierName || SupplierCode}: {Message}
        </li>
      ))}
    </ul>
  </Notice>
)

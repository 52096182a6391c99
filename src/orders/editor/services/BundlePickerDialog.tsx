import { useRef, useState } from 'react'
import type { ServiceBundle } from '../../../../records/catalogues'
import type { WorkOrder } from '../../../../records/orders'
import { applyServiceBundle, getServiceBundles } from '../../../core/api'
import { outcomeOf } from '../../../core/outcomeOf'
import { useTrackOpen } from '../../../core/telemetry'
import { useLoaded } from '../../../core/useLoaded'
import { translate } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { Modal } from '../../../ui/dialogs/Modal'
import { EmptyState } from '../../../ui/feedback/EmptyState'
import { ErrorInView } from '../../../ui/feedback/ErrorInView'
import { LoadedContent } from '../../../ui/feedback/LoadedContent'
import { PickerList, PickerRow } from '../../../ui/lists/PickerList'
import { SearchField } from '../../../ui/lists/SearchField'
import { searchRows } from '../../../ui/lists/searchRows'

interface BundlePickerDialogProps {
  open: boolean
  onClose: () => void
  orderId: string
  /** Gets the order as it will be stored with the bundle's lines. */
  onApply: (request: Promise<WorkOrder | null>) => void
}

/** Adds a work bundle's services and parts to the stored order. */
export const BundlePickerDialog = ({ open, ...picker }: BundlePickerDialogProps) => (
  <Modal open={open} onClose={picker.onClose} title={translate('Выбор комплекса')} size="lg">
    <BundlePicker {...picker} />
  </Modal>
)

/** Lives only while the dialog is open: each opening begins with the present bundles. */
function BundlePicker({ onClose, orderId, onApply }: Omit<BundlePickerDialogProps, 'open'>) {
  const { accountId } = useNav()
  const bundles = useLoaded(getServiceBundles.path(accountId), translate('Не удалось загрузить комплексы'))
  const [search, setSearch] = useState('')
  const [appliedId, setAppliedId] = useState('')
  const [failure, setFailure] = useState('')
  const list = useRef<HTMLDivElement>(null)
  useTrackOpen('form_open', 'orders.bundle-apply')

  const text = search.trim()

  async function apply(bundle: ServiceBundle) {
    if (appliedId) return
    const shown = list.current
    setAppliedId(bundle.Id)
    setFailure('')
    const applying = outcomeOf(applyServiceBundle(accountId, orderId, bundle.Id), translate('Не удалось применить комплекс'))
    onApply(applying.then(({ content }) => content))
    const { content: order, error: refusal } = await applying
    setAppliedId('')
    setFailure(refusal)
    // Closed meanwhile, the dialog may by now be open for another bundle, and can't tell of a failure.
    if (order && shown?.isConnected) onClose()
    if (refusal && !shown?.isConnected) alert(`${translate('Не сохранено: {what}', { what: bundle.Name })}\n${refusal}`)
  }

  return (
    <div ref={list} className="flex h-full flex-col gap-3">
      {failure && <ErrorInView>{failure}</ErrorInView>}
      <SearchField autoFocus value={search} onChange={setSearch} placeholder={translate('Поиск по названию...')} />
      <LoadedContent of={bundles}>
        {(all) => (
          <PickerList
            items={searchRows(all.filter(({ IsActive }) => IsActive), text, ({ Name, Description }) => [Name, Description])}
            search={text}
            empty={
              <EmptyState
                title={translate('Активных комплексов нет')}
                hint={translate('Создайте комплекс в разделе «Справочники → Комплексы работ».')}
              />
            }
          >
            {(bundle) => (
              <PickerRow key={bundle.Id} loading={bundle.Id === appliedId} aria-disabled={appliedId !== ''} onClick={() => void apply(bundle)}>
                <span className="min-w-0">
                  <span dir="auto" className="block truncate font-medium">{bundle.Name}</span>
                  <span className="text-xs text-muted">
                    {[translate('{count} поз.', { count: bundle.Items.length }), bundle.Description].filter(Boolean).join(' · ')}
                  </span>
                </span>
              </PickerRow>
            )}
          </PickerList>
        )}
      </LoadedContent>
    </div>
  )
}

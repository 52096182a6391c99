import { IconEye } from '@tabler/icons-react'
import { useState } from 'react'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/buttons/Button'
import type { OrderEditor } from '../useOrderEditor'
import type { OrderLists } from '../useOrderLists'
import { OrderPreviewDialog } from './OrderPreviewDialog'

/** Opens the order as it stands in the editor, on one page. Phones have no room for it. */
export function OrderPreview({ editor }: { editor: OrderEditor & OrderLists }) {
  const [isOpen, setIsOpen] = useState(false)

  function open() {
    editor.retryFailed()
    setIsOpen(true)
  }

  return (
    <>
      <Button className="max-lg:hidden" onClick={open}>
        <IconEye stroke={2} className="max-xl:hidden" />
        {translate('Предпросмотр')}
      </Button>
      {isOpen && (
        <OrderPreviewDialog order={editor.draft} vehicles={editor.vehicles.data} deposits={editor.deposits.data ?? []} onClose={() => setIsOpen(false)} />
      )}
    </>
  )
}

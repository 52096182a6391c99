import { IconArrowLeft } from '@tabler/icons-react'
import { Link } from 'react-router'
import { clientDisplayName, type Vehicle } from '../../../records/clients'
import { orderTotal } from '../../../records/lineAmounts'
import { OrderStatus } from '../../../records/orders'
import { formatDateTime } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { Button, LinkButton } from '../../ui/buttons/Button'
import { OrderStatusSelect } from '../OrderStatusSelect'
import { VehicleLine } from '../VehicleLine'
import { OrderPreview } from './documents/OrderPreview'
import type { OrderDraft } from './orderDraft'
import type { OrderEditor } from './useOrderEditor'
import type { OrderLists } from './useOrderLists'

interface OrderHeaderProps {
  editor: OrderEditor & OrderLists
  vehicle: Vehicle | undefined
}

export function OrderHeader({ editor, vehicle }: OrderHeaderProps) {
  const { draft, saving } = editor
  const listPath = `/accounts/${useNav().accountId}/orders`
  const dates = [
    translate('создан {date}', { date: formatDateTime(draft.CreatedAt) }),
    translate('обновлён {date}', { date: formatDateTime(draft.UpdatedAt) }),
    draft.ReceptionManagerName && translate('приёмщик {name}', { name: draft.ReceptionManagerName }),
  ]

  return (
    <>
      <div className="page-head flex flex-wrap items-center gap-3 sm:gap-x-4 lg:max-xl:gap-x-2">
        <Link
          to={listPath}
          title={translate('К списку заказов')}
          aria-label={translate('К списку заказов')}
          className="flex size-control items-center justify-center rounded-button border border-faint bg-surface hover:bg-ink/5"
        >
          <IconArrowLeft size={18} stroke={2} className="rtl:-scale-x-100" />
        </Link>
        <div className="sm:contents">
          <h2 className="text-2xl font-semibold tracking-[-0.01em] max-sm:text-lg">{draft.OrderNumber}</h2>
          <p className="text-lg font-semibold max-sm:text-base sm:order-1">{formatMoneyRub(orderTotal(draft))}</p>
        </div>
        <div className="max-sm:basis-full">
          <OrderStatusSelect status={draft.Status} disabled={saving.isChangingStatus || saving.isSaving} onChange={saving.chooseStatus} />
        </div>
        <OrderActions listPath={listPath} editor={editor} />
      </div>
      <div className="sm:ms-[calc(var(--control)+--spacing(4))] lg:max-xl:ms-[calc(var(--control)+--spacing(2))]">
        <p className="text-xs text-muted">{dates.filter(Boolean).join(' · ')}</p>
        <OrderVisitor draft={draft} vehicle={vehicle} />
      </div>
    </>
  )
}

/** Who has come with which vehicle. That comes later and moves nothing: on phones it has a line of its own. */
function OrderVisitor({ draft: { Client, VehicleId }, vehicle }: Pick<OrderHeaderProps, 'vehicle'> & { draft: OrderDraft }) {
  const name = Client && clientDisplayName(Client)
  return (
    <div className="mt-0.5 sm:flex">
      {name && <p dir="auto" title={name} className="wrap-break-word sm:truncate">{name}</p>}
      {VehicleId && (
        <p className="flex min-h-lh max-w-full sm:shrink-0">
          {name && <span className="whitespace-pre max-sm:hidden"> · </span>}
          {vehicle && <VehicleLine name={`${vehicle.MakeName} ${vehicle.ModelName}`} plate={vehicle.LicensePlate} />}
        </p>
      )}
    </div>
  )
}

const OrderActions = ({ listPath, editor }: { listPath: string; editor: OrderEditor & OrderLists }) => (
  <div className="phone-bar order-1 ms-auto shrink-0 lg:max-xl:*:px-3">
    <OrderPreview editor={editor} />
    <LinkButton variant="ghost" to={listPath}>
      {translate('Отмена')}
    </LinkButton>
    {editor.draft.Status !== OrderStatus.Closed && (
      <Button variant="primary" loading={editor.saving.isSaving} busyLabel={describeSaving(editor)} onClick={editor.saving.save}>
        {translate('Сохранить')}
      </Button>
    )}
  </div>
)

/** On a slow line, photos take their time. */
function describeSaving({ photos }: OrderEditor): string {
  const count = photos.inspection.countUnderWay + photos.defects.countUnderWay
  return count > 0 ? translate('Загрузка: {count}', { count }) : translate('Сохранение…')
}

import { memo } from 'react'
import { serviceLineClientAmount, serviceLineMasterCost } from '../../../../records/lineAmounts'
import { formatMoney } from '../../../i18n/formatMoney'
import { translate } from '../../../i18n/translate'
import { CreatableCombobox } from '../../../ui/forms/CreatableCombobox'
import { NamedItem } from '../../../ui/lists/NamedItem'
import { RemoveLineButton } from '../lineList'
import type { Change } from '../orderDraft'
import type { ServiceLineState } from '../orderLines'
import { removeServiceLine, updateServiceLine } from './serviceLines'
import { clientTariffs, masterTariffs, TariffFields } from './TariffFields'

interface ServiceLineRowProps {
  line: ServiceLineState
  onChange: Change<ServiceLineState[]>
  masters: { id: string; label: string }[]
  mastersPending: boolean
}

/** Redrawn only when its own line changes: an order may have hundreds. */
export const ServiceLineRow = memo(function ServiceLineRow({ line, onChange, masters, mastersPending }: ServiceLineRowProps) {
  const change = (changes: Partial<ServiceLineState>) => onChange(updateServiceLine(line.key, changes))
  const masterCost = serviceLineMasterCost(line)

  return (
    <NamedItem name={line.ServiceName} className="border-b border-line">
      <div className="service-line bg-page">
        <p
          className="col-span-full row-start-1 min-w-0 pe-9 font-semibold wrap-break-word @min-[55em]:col-auto @min-[55em]:pe-0"
          title={line.ServiceName}
        >
          <span dir="auto">{line.ServiceName}</span>
        </p>
        <TariffFields
          tariffs={clientTariffs}
          mode={line.ClientPricingMode}
          onModeChange={(mode) => change({ ClientPricingMode: mode })}
          line={line}
          onChange={change}
        />
        <p className={`${amountLook} relative bg-page font-semibold @max-[36em]:text-base`}>{formatMoney(serviceLineClientAmount(line))}</p>
        <RemoveLineButton title={translate('Удалить услугу')} onRemove={() => onChange(removeServiceLine(line.key))} />
      </div>
      <fieldset aria-label={translate('Мастер')} className="service-line">
        <div className="col-span-full flex items-center gap-2 @min-[55em]:col-auto">
          <span className="text-xs text-muted">{translate('Мастер:')}</span>
          <div className="min-w-0 flex-1">
            <CreatableCombobox
              compact
              ariaLabel={translate('Мастер')}
              items={line.MasterId ? [{ id: '', label: translate('Не назначен') }, ...masters] : masters}
              value={line.MasterId ?? ''}
              // A master who has left is no longer among the items.
              selectedLabel={line.MasterName ?? ''}
              onChange={(id) => change({ MasterId: id || null, MasterName: masters.find((master) => master.id === id)?.label ?? null })}
              searching={mastersPending}
              placeholder={translate('Не назначен')}
            />
          </div>
        </div>
        {line.MasterId && (
          <>
            <TariffFields
              tariffs={masterTariffs}
              mode={line.MasterPricingMode}
              onModeChange={(mode) => change({ MasterPricingMode: mode })}
              line={line}
              onChange={change}
            />
            <p className={`${amountLook} relative bg-surface text-muted`}>{masterCost > 0 && formatMoney(masterCost)}</p>
          </>
        )}
      </fieldset>
    </NamedItem>
  )
})

const amountLook =
  'order-1 justify-self-end whitespace-nowrap @max-[16em]:col-span-full @min-[36em]:order-none @min-[36em]:col-start-4 @min-[55em]:col-start-5'

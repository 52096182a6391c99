import type { ReactNode } from 'react'
import { Module, type ModuleId } from '../../../records/modules'
import { markForTranslation } from '../../i18n/translate'
import { ClientTab } from './client/ClientTab'
import { DefectsTab } from './defects/DefectsTab'
import { DepositsTab } from './deposits/DepositsTab'
import { DiagnosticsTab } from './diagnostics/DiagnosticsTab'
import { DocumentsTab } from './documents/DocumentsTab'
import { HistoryTab } from './history/HistoryTab'
import { InspectionTab } from './inspection/InspectionTab'
import { PartsTab } from './parts/PartsTab'
import { ServicesTab } from './services/ServicesTab'
import type { OrderEditor } from './useOrderEditor'
import type { OrderLists } from './useOrderLists'

export interface OrderEditorTab {
  /** As it stands in the address. */
  key: string
  label: string
  /** The sub-module that the tab belongs to, if any. */
  module?: ModuleId
  telemetryId?: string
  /** A closed order still allows something here, so the tab itself disables the rest. */
  locksItself?: boolean
  /** Stands in a sheet without inner spacing. */
  content: (editor: OrderEditor & OrderLists) => ReactNode
}

export const orderEditorTabs: OrderEditorTab[] = [
  { key: 'client', label: markForTranslation('Клиент'), content: ({ draft, copy, vehicles, masters }) => <ClientTab draft={draft} changeFields={copy.changeFields} vehicles={vehicles} masters={masters} /> },
  {
    key: 'inspection',
    label: markForTranslation('Осмотр'),
    module: Module.Inspection,
    telemetryId: 'orders.inspection-open',
    locksItself: true,
    content: ({ draft, inspection, photos }) => <InspectionTab order={draft} sheet={inspection} photos={photos.inspection} />,
  },
  {
    key: 'defects',
    label: markForTranslation('Дефектовка'),
    module: Module.Defects,
    telemetryId: 'orders.defects-open',
    locksItself: true,
    content: ({ draft, photos, copy }) => <DefectsTab order={draft} photos={photos.defects} onAddLines={copy.addLines} />,
  },
  {
    key: 'diagnostic',
    label: markForTranslation('Диагностика'),
    module: Module.Diagnostics,
    telemetryId: 'orders.diagnostic-open',
    locksItself: true,
    content: ({ draft, diagnostics }) => <DiagnosticsTab order={draft} sheet={diagnostics} />,
  },
  {
    key: 'services',
    label: markForTranslation('Услуги'),
    content: ({ draft, copy, masters }) => (
      <ServicesTab lines={draft.Services} onChange={copy.changeServices} masters={masters} orderId={draft.Id} onAddLines={copy.addLines} />
    ),
  },
  {
    key: 'parts',
    label: markForTranslation('Запчасти'),
    content: ({ draft, copy }) => <PartsTab lines={draft.Parts} onChange={copy.changeParts} />,
  },
  {
    key: 'deposits',
    label: markForTranslation('Задатки'),
    content: ({ path, deposits }) => <DepositsTab path={`${path}/deposits`} deposits={deposits} />,
  },
  {
    key: 'documents',
    label: markForTranslation('Документы'),
    locksItself: true,
    content: ({ draft, path, copy }) => <DocumentsTab order={draft} path={path} onChange={copy.changeFields} />,
  },
  {
    key: 'history',
    label: markForTranslation('История'),
    content: ({ draft, path }) => <HistoryTab path={path} updatedAt={draft.UpdatedAt} />,
  },
]

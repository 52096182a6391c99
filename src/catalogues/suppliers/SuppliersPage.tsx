import { IconArrowLeft } from '@tabler/icons-react'
import { useState } from 'react'
import { type Supplier, type SupplierCode, type SupplierKeyStatus, supplierList } from '../../../records/catalogues'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useSidebar } from '../../shell/SidebarProvider'
import { useAccountPath } from '../../shell/useAccountPath'
import { Button } from '../../ui/buttons/Button'
import { Card } from '../../ui/Card'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { PartsSearchDialog } from './PartsSearchDialog'
import { SupplierCard } from './SupplierCard'

/** The shop's keys to the parts suppliers, and their catalogues. */
export function SuppliersPage() {
  const { isMobile } = useSidebar()
  const keys = useLoaded<SupplierKeyStatus[]>(`${useAccountPath()}/auto-service-supplier-keys`, translate('Ошибка загрузки'))
  const [opened, setOpened] = useState<Supplier | null>(null)
  const closeCatalogue = () => setOpened(null)

  usePageTitle(translate('Поставщики'), translate('Каталоги запчастей и ключи доступа'))

  const takeStored = (code: SupplierCode, stored: Partial<SupplierKeyStatus>) =>
    keys.setData((statuses) => statuses.map((status) => (status.SupplierCode === code ? { ...status, ...stored } : status)))

  return (
    <>
      {/* On phones the catalogue takes their place, and they keep what was typed. */}
      <div className={isMobile && opened ? 'hidden' : 'flex flex-col gap-4'}>
        <LoadedContent of={keys} skeleton={supplierList.map(({ code }) => <CardSkeleton key={code} />)}>
          {(statuses) =>
            supplierList.map((supplier) => (
              <fieldset key={supplier.code} aria-label={translate(supplier.name)} className="contents">
                <SupplierCard
                  supplier={supplier}
                  status={statuses.find(({ SupplierCode }) => SupplierCode === supplier.code) ?? nothingStored(supplier.code)}
                  onStored={(stored) => takeStored(supplier.code, stored)}
                  onOpenCatalogue={() => setOpened(supplier)}
                />
              </fieldset>
            ))
          }
        </LoadedContent>
      </div>
      {isMobile && opened && (
        <Button variant="ghost" onClick={closeCatalogue}>
          <IconArrowLeft stroke={2} className="rtl:-scale-x-100" />
          {translate('Назад к поставщикам')}
        </Button>
      )}
      {opened && <PartsSearchDialog open onClose={closeCatalogue} supplierCode={opened.code} supplierName={translate(opened.name)} />}
    </>
  )
}

const nothingStored = (code: SupplierCode): SupplierKeyStatus => ({ SupplierCode: code, HasKey1: false, HasKey2: false, Key2Value: null })

const CardSkeleton = () => (
  <Card>
    <Skeleton rows={2} />
  </Card>
)

import { IconPlus } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import type { Vehicle } from '../../records/clients'
import { saveAmong } from '../core/saveAmong'
import type { Loaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'
import { Button } from '../ui/buttons/Button'
import { Card } from '../ui/Card'
import { useOpenedDialog } from '../ui/dialogs/useOpenedDialog'
import { EmptyState } from '../ui/feedback/EmptyState'
import { LoadError } from '../ui/feedback/LoadError'
import { Skeleton } from '../ui/feedback/Skeleton'
import { HeaderCell, Table, TableWrap } from '../ui/lists/table'
import { useRoomForTable } from '../ui/lists/useRoomForTable'
import { ClientVehicle } from './ClientVehicle'
import { VehicleEditorDialog } from './vehicles/VehicleEditorDialog'

interface ClientVehiclesProps {
  clientId: string
  /** The vehicles' address at the back end. */
  path: string
  vehicles: Loaded<Vehicle[]>
}

/** The client's vehicles, each of which opens into what it will need at its next visits. */
export function ClientVehicles({ clientId, path, vehicles }: ClientVehiclesProps) {
  const { data, loading, error, setData, reload } = vehicles
  const { place, hasRoom } = useRoomForTable(55)
  const editor = useOpenedDialog<Vehicle | null>()

  const rows = data?.map((vehicle) => (
    <ClientVehicle
      key={vehicle.Id}
      vehicle={vehicle}
      inTable={hasRoom}
      path={`${path}/${vehicle.Id}`}
      onEdit={() => editor.open(vehicle)}
      onDeleted={() => {
        setData((known) => known.filter(({ Id }) => Id !== vehicle.Id))
        editor.closeIf((opened) => opened?.Id === vehicle.Id)
      }}
    />
  ))

  return (
    <div ref={place} className="flex flex-col gap-3">
      <Button variant="primary" className="sm:self-end" onClick={() => editor.open(null)}>
        <IconPlus stroke={2} />
        {translate('Добавить автомобиль')}
      </Button>
      {editor.show((vehicle) => (
        <VehicleEditorDialog
          onClose={editor.close}
          clientId={clientId}
          vehicle={vehicle}
          onSaved={(saved) => setData((known) => saveAmong(known, saved))}
        />
      ))}
      {loading && <Skeleton rows={3} />}
      {error && <LoadError onRetry={reload}>{error}</LoadError>}
      {data?.length === 0 && (
        <Card>
          <EmptyState title={translate('Автомобилей пока нет')} hint={translate('Добавьте первый автомобиль клиента')} />
        </Card>
      )}
      {data && data.length > 0 && (
        <>
          {hasRoom ? (
            <VehicleTable>{rows}</VehicleTable>
          ) : (
            <ul className="flex flex-col gap-3">
              {rows?.map((row) => (
                <li key={row.key}>{row}</li>
              ))}
            </ul>
          )}
          <p className="text-xs text-muted">{translate('Всего: {count}', { count: data.length })}</p>
        </>
      )}
    </div>
  )
}

const VehicleTable = ({ children }: { children: ReactNode }) => (
  <TableWrap>
    <Table>
      <thead>
        <tr>
          <HeaderCell>{translate('Марка')}</HeaderCell>
          <HeaderCell>{translate('Модель')}</HeaderCell>
          <HeaderCell>{translate('Гос. №')}</HeaderCell>
          <HeaderCell>{translate('Год')}</HeaderCell>
          <HeaderCell>VIN</HeaderCell>
          <HeaderCell align="right">{translate('Пробег')}</HeaderCell>
          <HeaderCell />
        </tr>
      </thead>
      <tbody>{children}</tbody>
    </Table>
  </TableWrap>
)

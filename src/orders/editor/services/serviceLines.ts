import type { CatalogService } from '../../../../records/catalogues'
import { unpricedService } from '../../../../records/orders'
import { newLineKey, type ServiceLineState } from '../orderLines'

/** Leads from an order's present service lines to the next. */
type Step = (lines: ServiceLineState[]) => ServiceLineState[]

export function addServiceLine(service: CatalogService): Step {
  const line: ServiceLineState = {
    key: newLineKey(),
    Id: null,
    ServiceId: service.Id,
    ServiceName: service.Name,
    ...unpricedService,
    ClientPrice: 0,
    ClientQuantity: 1,
  }
  return (lines) => [...lines, line]
}

export const updateServiceLine =
  (key: string, changes: Partial<ServiceLineState>): Step =>
  (lines) =>
    lines.map((line) => (line.key === key ? { ...line, ...changes } : line))

export const removeServiceLine =
  (key: string): Step =>
  (lines) =>
    lines.filter((line) => line.key !== key)

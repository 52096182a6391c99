import { OrderStatus, unpricedService, type WorkOrder, type WorkOrderPartLine, type WorkOrderServiceLine } from '../../records/orders'
import { makeClient } from './makeClient'

const CreatedAt = '2026-03-14T09:00:00.000Z'

/** For tests: an order as its editor loads it, with a client and nothing else. */
export const makeOrder = (known: Partial<WorkOrder> = {}): WorkOrder => ({
  Id: 'order-1',
  OrderNumber: '4186',
  Status: OrderStatus.InProgress,
  ClientId: 'client-1',
  Client: makeClient(),
  VehicleId: null,
  Notes: null,
  ReceptionManagerId: null,
  ReceptionManagerName: null,
  AssignedPostId: null,
  PlannedStartAt: null,
  PlannedDurationMinutes: null,
  WorkOrderNumber: null,
  WorkOrderDate: null,
  AcceptanceActNumber: null,
  AcceptanceActDate: null,
  InvoiceNumber: null,
  InvoiceDate: null,
  CompletionActNumber: null,
  CompletionActDate: null,
  ContractNumber: null,
  ContractDate: null,
  Services: [],
  Parts: [],
  CreatedAt,
  UpdatedAt: CreatedAt,
  ...known,
})

export const makeServiceLine = (known: Partial<WorkOrderServiceLine> = {}): WorkOrderServiceLine => ({
  Id: 'service-line-1',
  ServiceId: 'service-1',
  ServiceName: 'Замена масла',
  ...unpricedService,
  ClientPrice: 1000,
  ClientQuantity: 1,
  CreatedAt,
  ...known,
})

export const makePartLine = (known: Partial<WorkOrderPartLine> = {}): WorkOrderPartLine => ({
  Id: 'part-line-1',
  PartId: null,
  Article: 'W 914/2',
  Brand: 'MANN',
  Name: 'Фильтр масляный',
  SupplierCode: 'manual',
  OfferKey: null,
  PurchasePrice: 400,
  SalePrice: 520,
  Quantity: 1,
  MarkupPercent: 30,
  CreatedAt,
  ...known,
})

/*
 * Ties the addresses of orders and everything kept under them to their handlers, and states which
 * access each one asks for. A route names its path, an access rule and a handler, with options
 * where files are involved; the type parameter is the shape of the reply. The rules are built once
 * at the top and shared by related routes, so changing one of them changes access to its whole
 * group. Most of the work is done in the imported handlers.
 */
import { accessRightOf, Module } from '../../records/modules'
import type {
  DiagnosticSheet,
  InspectionSheet,
  OrderDefect,
  OrderDeposit,
  OrderHistoryEntry,
  OrderListItem,
  OrderPhoto,
  OrderPlanningEntry,
  OrderStatusUpdate,
  WorkOrder,
} from '../../records/orders'
import { section } from '../core/access'
import { del, type FileReply, get, post, put, underAccount } from '../core/requests'
import { applyBundle } from './applyBundle'
import { changeOrder } from './changeOrder'
import { convertToOrder } from './convertToOrder'
import { addDefect, changeDefect, convertToPart, convertToService, deleteDefect, listDefects } from './defects'
import { addDeposit, changeDeposit, deleteDeposit, listDeposits } from './deposits'
import { changeDiagnostics, showDiagnostics } from './diagnosticSheet'
import { showOrder } from './findOrder'
import { changeInspection, showInspection } from './inspectionSheet'
import { addOrder } from './newOrders'
import { listHistory } from './orderHistory'
import { listOrders } from './orderList'
import { changeStatus, deleteOrder } from './orderStatus'
import { addPhoto, deletePhoto, listPhotos, PHOTO_BYTES, sendPhoto } from './photos'
import { listPlan, planOrder } from './planning'

const orders = section(Module.Orders)
/**
 * This rule and the three after it extend the orders rule with a module of their own, so each kind
 * of sheet or list can be granted apart from the rest.
 */
const inspection = orders.and(Module.Inspection)
const diagnostics = orders.and(Module.Diagnostics)
const defects = orders.and(Module.Defects)
const photos = orders.and(Module.Photos)
/**
 * Starts from its own module and not from `orders`: a user with only the planning right can see
 * the calendar and move orders, while one with only the orders right is refused with this text.
 * When the module itself is off for the account, the general refusal is given instead.
 */
const planning = section(Module.Planning).orRefuse('Нет доступа к планированию')

/**
 * Paths are relative to the account, as in `accounts/<id>/auto-service-orders`. A GET for
 * `auto-service-orders/planning` also fits the pattern with `:orderId` that is listed before it,
 * so the calendar depends on the fixed segment being preferred over the parameter. The photo
 * upload passes PHOTO_BYTES as its file limit, the same constant from which the message in
 * photos.ts gets its number. The content route declares that it sends a file, and its handler
 * returns a function that does so.
 */
export const ordersRoutes = underAccount([
  get<OrderListItem[]>('auto-service-orders', orders, listOrders),
  post<WorkOrder>('auto-service-orders', orders.orRight(accessRightOf(Module.Clients)), addOrder),
  get<WorkOrder>('auto-service-orders/:orderId', orders, showOrder),
  put<WorkOrder>('auto-service-orders/:orderId', orders, changeOrder),
  put<OrderStatusUpdate>('auto-service-orders/:orderId/status', orders, changeStatus),
  // The right to delete has a refusal of its own.
  del('auto-service-orders/:orderId', orders, deleteOrder),
  post<WorkOrder>('auto-service-orders/:orderId/apply-bundle', orders.and(Module.Bundles), applyBundle),
  get<OrderHistoryEntry[]>('auto-service-orders/:orderId/history', orders, listHistory),

  get<OrderPlanningEntry[]>('auto-service-orders/planning', planning, listPlan),
  put<OrderPlanningEntry>('auto-service-orders/:orderId/planning', planning, planOrder),

  get<OrderDeposit[]>('auto-service-orders/:orderId/deposits', orders, listDeposits),
  post<OrderDeposit>('auto-service-orders/:orderId/deposits', orders, addDeposit),
  put<OrderDeposit>('auto-service-orders/:orderId/deposits/:depositId', orders, changeDeposit),
  del('auto-service-orders/:orderId/deposits/:depositId', orders, deleteDeposit),

  get<InspectionSheet | null>('auto-service-orders/:orderId/inspection', inspection, showInspection),
  put<InspectionSheet>('auto-service-orders/:orderId/inspection', inspection, changeInspection),
  get<DiagnosticSheet>('auto-service-orders/:orderId/diagnostic', diagnostics, showDiagnostics),
  put<DiagnosticSheet>('auto-service-orders/:orderId/diagnostic', diagnostics, changeDiagnostics),

  get<OrderDefect[]>('auto-service-orders/:orderId/defects', defects, listDefects),
  post<OrderDefect>('auto-service-orders/:orderId/defects', defects, addDefect),
  put<OrderDefect>('auto-service-orders/:orderId/defects/:defectId', defects, changeDefect),
  del('auto-service-orders/:orderId/defects/:defectId', defects, deleteDefect),
  post<OrderDefect>('auto-service-orders/:orderId/defects/:defectId/convert-to-service', defects, convertToService),
  post<OrderDefect>('auto-service-orders/:orderId/defects/:defectId/convert-to-part', defects, convertToPart),

  get<OrderPhoto[]>('auto-service-orders/:orderId/photos', photos, listPhotos),
  post<OrderPhoto>('auto-service-orders/:orderId/photos', photos, addPhoto, { formFileBytes: PHOTO_BYTES }),
  del('auto-service-orders/:orderId/photos/:photoId', photos, deletePhoto),
  get<FileReply>('auto-service-orders/:orderId/photos/:photoId/content', photos, sendPhoto, { sendsFile: true }),

  post<{ OrderId: string }>('booking-requests/:requestId/convert-to-order', section(Module.Booking), convertToOrder),
])

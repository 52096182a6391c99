import type {
  BookingRequest,
  CatalogService,
  DiagnosticNode,
  ServiceBundle,
  ServicePost,
  SupplierDeliveryPoint,
  SupplierKeyStatus,
  SupplierOffer,
  SupplierSearchResult,
} from '../../records/catalogues'
import type { DocumentSettings } from '../../records/documentSettings'
import { accessRightOf, Module } from '../../records/modules'
import { anybody, section } from '../core/access'
import { del, type FileReply, get, post, put, underAccount } from '../core/requests'
import { changeBookingRequest, countNewRequests, listBookingRequests } from './booking/bookingRequests'
import { bookVisit, visitor } from './booking/bookVisit'
import { addBundle, changeBundle, deleteBundle, listBundles } from './bundles'
import { changeDiagnosticNodes, listDiagnosticNodes } from './diagnosticNodes'
import { changeLogo, deleteLogo, LOGO_BYTES, sendLogo } from './documentLogo'
import { changeDocumentSettings, showDocumentSettings } from './documentSettings'
import { addPost, changePost, deletePost, listPosts } from './posts'
import { addService, deleteService, listServices, renameService } from './services'
import { changeSupplierKeys, listSupplierKeys } from './suppliers/supplierKeys'
import { listDeliveryPoints, searchAllSuppliers, searchSupplier } from './suppliers/supplierSearch'

const orders = section(Module.Orders)
const bundles = section(Module.Bundles)
const booking = section(Module.Booking)
const diagnostics = section(Module.Diagnostics)
const documents = section(Module.Documents)
const planning = section(Module.Planning)
const suppliers = section(Module.Suppliers)
/** Who writes orders looks for parts without seeing the suppliers' settings. */
const partsSearch = section(Module.Suppliers).orRight(accessRightOf(Module.Orders))

const routesOfAccount = underAccount([
  get<CatalogService[]>('auto-service-services', section(Module.Orders, Module.Profit), listServices),
  post<CatalogService>('auto-service-services', orders, addService),
  put<CatalogService>('auto-service-services/:serviceId', orders, renameService),
  del('auto-service-services/:serviceId', orders, deleteService),

  get<ServiceBundle[]>('auto-service-service-bundles', bundles, listBundles),
  post<ServiceBundle>('auto-service-service-bundles', bundles.byAdministrator(), addBundle),
  put<ServiceBundle>('auto-service-service-bundles/:bundleId', bundles.byAdministrator(), changeBundle),
  del('auto-service-service-bundles/:bundleId', bundles.byAdministrator(), deleteBundle),

  get<DiagnosticNode[]>('auto-service-diagnostic-nodes', diagnostics, listDiagnosticNodes),
  put<DiagnosticNode[]>('auto-service-diagnostic-nodes', diagnostics.byAdministrator(), changeDiagnosticNodes),

  get<ServicePost[]>('auto-service-posts', planning, listPosts),
  post<ServicePost>('auto-service-posts', planning.byAdministrator(), addPost),
  put<ServicePost>('auto-service-posts/:postId', planning.byAdministrator(), changePost),
  del('auto-service-posts/:postId', planning.byAdministrator(), deletePost),

  get<SupplierKeyStatus[]>('auto-service-supplier-keys', suppliers, listSupplierKeys),
  put('auto-service-supplier-keys', suppliers, changeSupplierKeys),
  get<SupplierDeliveryPoint[]>('auto-service-supplier-search/:supplierCode/deliveries', suppliers, listDeliveryPoints),
  post<SupplierSearchResult>('auto-service-supplier-search', partsSearch, searchAllSuppliers, { unlogged: true, ownTransactions: true }),
  post<SupplierOffer[]>('auto-service-supplier-search/:supplierCode', partsSearch, searchSupplier, { unlogged: true, ownTransactions: true }),

  get<FileReply>('auto-service-document-settings/logo', anybody, sendLogo, { sendsFile: true }),
  post('auto-service-document-settings/logo', documents, changeLogo, { formFileBytes: LOGO_BYTES }),
  del('auto-service-document-settings/logo', documents, deleteLogo),
  get<DocumentSettings | null>('auto-service-document-settings/:type', documents, showDocumentSettings),
  put<DocumentSettings>('auto-service-document-settings', documents, changeDocumentSettings),

  get<BookingRequest[]>('booking-requests', booking, listBookingRequests),
  get<number>('booking-requests/new-count', booking, countNewRequests),
  put<BookingRequest>('booking-requests/:requestId', booking, changeBookingRequest),
])

export const cataloguesRoutes = [
  ...routesOfAccount,
  post('public/accounts/:accountId/booking-requests', visitor, bookVisit, { openToWebsites: true }),
]

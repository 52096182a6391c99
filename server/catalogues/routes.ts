import { accessRightOf, Module } from '../../records/modules'
import { anybody, section } from '../core/access'
import { del, get, post, put, underAccount } from '../core/requests'
import { changeBookingRequest, countNewRequests, listBookingRequests } from './booking/bookingRequests'
import { bookVisit, visitor } from './booking/bookVisit'
import { addBundle, changeBundle, deleteBundle, listBundles } from './bundles'
import { listDiagnosticNodes, saveDiagnosticNodes } from './diagnosticNodes'
import { deleteLogo, LOGO_BYTES, replaceLogo, sendLogo } from './documentLogo'
import { saveDocumentSettings, showDocumentSettings } from './documentSettings'
import { addPost, changePost, deletePost, listPosts } from './posts'
import { addService, deleteService, listServices, renameService } from './services'
import { listSupplierKeys, saveSupplierKeys } from './suppliers/supplierKeys'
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
  get('auto-service-services', section(Module.Orders, Module.Profit), listServices),
  post('auto-service-services', orders, addService),
  put('auto-service-services/:serviceId', orders, renameService),
  del('auto-service-services/:serviceId', orders, deleteService),

  get('auto-service-service-bundles', bundles, listBundles),
  post('auto-service-service-bundles', bundles.byAdministrator(), addBundle),
  put('auto-service-service-bundles/:bundleId', bundles.byAdministrator(), changeBundle),
  del('auto-service-service-bundles/:bundleId', bundles.byAdministrator(), deleteBundle),

  get('auto-service-diagnostic-nodes', diagnostics, listDiagnosticNodes),
  put('auto-service-diagnostic-nodes', diagnostics.byAdministrator(), saveDiagnosticNodes),

  get('auto-service-posts', planning, listPosts),
  post('auto-service-posts', planning.byAdministrator(), addPost),
  put('auto-service-posts/:postId', planning.byAdministrator(), changePost),
  del('auto-service-posts/:postId', planning.byAdministrator(), deletePost),

  get('auto-service-supplier-keys', suppliers, listSupplierKeys),
  put('auto-service-supplier-keys', suppliers, saveSupplierKeys),
  get('auto-service-supplier-search/:supplierCode/deliveries', suppliers, listDeliveryPoints),
  post('auto-service-supplier-search', partsSearch, searchAllSuppliers, { unlogged: true, ownTransactions: true }),
  post('auto-service-supplier-search/:supplierCode', partsSearch, searchSupplier, { unlogged: true, ownTransactions: true }),

  get('auto-service-document-settings/logo', anybody, sendLogo),
  post('auto-service-document-settings/logo', documents, replaceLogo, { formFileBytes: LOGO_BYTES }),
  del('auto-service-document-settings/logo', documents, deleteLogo),
  get('auto-service-document-settings/:type', documents, showDocumentSettings),
  put('auto-service-document-settings', documents, saveDocumentSettings),

  get('booking-requests', booking, listBookingRequests),
  get('booking-requests/new-count', booking, countNewRequests),
  put('booking-requests/:requestId', booking, changeBookingRequest),
])

export const cataloguesRoutes = [
  ...routesOfAccount,
  post('public/accounts/:accountId/booking-requests', visitor, bookVisit, { openToWebsites: true }),
]

import { adminRoutes } from './admin/routes'
import { cataloguesRoutes } from './catalogues/routes'
import { clientsRoutes } from './clients/routes'
import type { Route } from './core/requests'
import { devTasksRoutes } from './devTasks/routes'
import { financeRoutes } from './finance/routes'
import { identityRoutes } from './identity/routes'
import { operatorRoutes } from './operator/routes'
import { orderDocumentsRoutes } from './orders/documents/routes'
import { ordersRoutes } from './orders/routes'
import { settingsRoutes } from './settings/routes'
import { supportRoutes } from './support/routes'

/** Everything that the back end answers under api/. */
export const routes: Route[] = [
  ...adminRoutes,
  ...cataloguesRoutes,
  ...clientsRoutes,
  ...devTasksRoutes,
  ...financeRoutes,
  ...identityRoutes,
  ...operatorRoutes,
  ...ordersRoutes,
  ...orderDocumentsRoutes,
  ...settingsRoutes,
  ...supportRoutes,
]

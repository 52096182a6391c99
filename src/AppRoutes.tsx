import { type ComponentType, lazy, type ReactNode } from 'react'
import { Navigate, type RouteObject, useParams, useRoutes } from 'react-router'
import { accessRightOf, Module, type ModuleId } from '../records/modules'
import { CrashBoundary } from './core/CrashBoundary'
import { translate } from './i18n/translate'
import { GuestOnly, SignedIn } from './shell/access/guards'
import { RightRoute } from './shell/access/RightRoute'
import { useKeyboardInset } from './shell/phone/useKeyboardInset'
import { Button } from './ui/buttons/Button'
import { EmptyState } from './ui/feedback/EmptyState'

const routes: RouteObject[] = [
  { path: 'login', element: <GuestOnly>{onDemand(() => import('./identity/LoginPage'), 'LoginPage')}</GuestOnly> },
  {
    path: '/',
    element: <SignedIn>{onDemand(() => import('./shell/AppShell'), 'AppShell')}</SignedIn>,
    children: [
      { index: true, element: screen(() => import('./shell/home/HomePage'), 'HomePage') },
      { path: 'accounts/:accountId/clients', element: section(Module.Clients, () => import('./clients/ClientsPage'), 'ClientsPage') },
      { path: 'accounts/:accountId/clients/new', element: section(Module.Clients, () => import('./clients/NewClientPage'), 'NewClientPage') },
      {
        path: 'accounts/:accountId/clients/:clientId/edit',
        element: section(Module.Clients, () => import('./clients/ClientEditorPage'), 'ClientEditorPage'),
      },
      { path: 'accounts/:accountId/orders', element: section(Module.Orders, () => import('./orders/OrdersPage'), 'OrdersPage') },
      { path: 'accounts/:accountId/orders/new', element: section(Module.Orders, () => import('./orders/NewOrderPage'), 'NewOrderPage') },
      {
        path: 'accounts/:accountId/orders/:orderId/edit',
        element: section(Module.Orders, () => import('./orders/editor/WorkOrderEditorPage'), 'WorkOrderEditorPage'),
      },
      { path: 'accounts/:accountId/suppliers', element: section(Module.Suppliers, () => import('./catalogues/suppliers/SuppliersPage'), 'SuppliersPage') },
      { path: 'accounts/:accountId/documents', element: section(Module.Documents, () => import('./catalogues/documents/DocumentsPage'), 'DocumentsPage') },
    ],
  },
  { path: '*', element: <Navigate to="/" replace /> },
]

/** Every address of the application, who may open it, and what stands there. */
export function AppRoutes() {
  useKeyboardInset()
  return <CrashBoundary fallback={<BrokenScreen />}>{useRoutes(routes)}</CrashBoundary>
}

/**
 * The component's code is loaded when it is first shown. On purpose nothing here is in a `Suspense`: what was on the page
 * stays until the code has come, while a placeholder, once drawn, would be kept for 300 ms.
 */
function onDemand<Name extends string>(load: () => Promise<Record<Name, ComponentType>>, name: Name) {
  const Component = lazy<ComponentType>(async () => {
    try {
      return { default: (await load())[name] }
    } catch (error) {
      console.error(error)
      return { default: CodeOutOfReach }
    }
  })
  return <Component />
}

/** The connection is gone, or a new release has replaced the files. */
const CodeOutOfReach = () => <BrokenScreen title={translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')} />

/** What helps is a page load, which brings fresh code and data. */
const BrokenScreen = ({ title = translate('Ошибка загрузки') }) => (
  <EmptyState title={title} action={<Button onClick={() => location.reload()}>{translate('Повторить')}</Button>} />
)

/** A page inside the shell. */
function screen<Name extends string>(load: () => Promise<Record<Name, ComponentType>>, name: Name) {
  return <Screen>{onDemand(load, name)}</Screen>
}

/** A page of an account's section, for those who may open the section. */
function section<Name extends string>(module: ModuleId, load: () => Promise<Record<Name, ComponentType>>, name: Name) {
  return <RightRoute right={accessRightOf(module)}>{screen(load, name)}</RightRoute>
}

function Screen({ children }: { children: ReactNode }) {
  // Ids go from the address into request paths, where a slash or a question mark would lead elsewhere.
  const hasStrangeId = Object.values(useParams()).some((id) => id && !/^[\w-]+$/.test(id))
  return hasStrangeId ? <Navigate to="/" replace /> : <CrashBoundary fallback={<BrokenScreen />}>{children}</CrashBoundary>
}

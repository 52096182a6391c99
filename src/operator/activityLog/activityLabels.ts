import type { UserRoleName } from '../../../records/identity'
import { moduleName } from '../../../records/modules'
import { markForTranslation, translate } from '../../i18n/translate'

/* What the addresses, methods and telemetry ids in the operator's figures mean in the words of the application. */

export type ActivityActionKind = 'login' | 'logout' | 'impersonate' | 'create' | 'update' | 'delete' | 'other'

/** What a request did. */
export function activityActionLabel(method: string, path: string): { label: string; kind: ActivityActionKind } {
  const address = path.toLowerCase()
  if (address.endsWith('/api/auth/login')) return { label: translate('Вход'), kind: 'login' }
  if (address.endsWith('/api/auth/logout')) return { label: translate('Выход'), kind: 'logout' }
  if (address.includes('/api/auth/impersonate')) return { label: translate('Вход под пользователем'), kind: 'impersonate' }
  switch (method.toUpperCase()) {
    case 'POST':
      return { label: translate('Создание'), kind: 'create' }
    case 'PUT':
    case 'PATCH':
      return { label: translate('Изменение'), kind: 'update' }
    case 'DELETE':
      return { label: translate('Удаление'), kind: 'delete' }
    default:
      return { label: method, kind: 'other' }
  }
}

/** The colour of an HTTP status. */
export function statusCodeClass(status: number): string {
  if (status >= 500) return 'font-semibold text-error-ink'
  if (status >= 400) return 'text-error-ink'
  return status >= 300 ? 'text-muted' : 'text-success-ink'
}

const roleLabels: Record<UserRoleName, string> = {
  SuperAdmin: markForTranslation('Суперадминистратор'),
  AccountAdmin: markForTranslation('Администратор'),
  Employee: markForTranslation('Сотрудник'),
}

export const activityRoleLabel = (role: string | null): string =>
  role && Object.hasOwn(roleLabels, role) ? translate(roleLabels[role as UserRoleName]) : (role ?? '')

/** Each section with the parts of addresses that name it. */
const sections: [label: string, ...segments: string[]][] = [
  [markForTranslation('Заказ-наряды'), 'auto-service-orders', 'orders'],
  [markForTranslation('Клиенты'), 'auto-service-clients', 'auto-service-client-sources', 'clients'],
  [markForTranslation('Автомобили'), 'vehicles', 'auto-service-vehicles', 'vehicle-makes'],
  [markForTranslation('Мастера'), 'auto-service-masters', 'masters'],
  [markForTranslation('Зарплата'), 'salary', 'salary-payments'],
  [markForTranslation('Услуги'), 'auto-service-services', 'services'],
  [markForTranslation('Комплексы работ'), 'auto-service-service-bundles', 'service-bundles'],
  [markForTranslation('Посты и планирование'), 'auto-service-posts', 'posts', 'planning'],
  [markForTranslation('Онлайн-запись'), 'booking-requests'],
  [markForTranslation('Склад'), 'warehouse-parts', 'warehouse'],
  [markForTranslation('Поставщики'), 'suppliers'],
  [markForTranslation('Касса'), 'cashdesk', 'cashdesk-report'],
  [markForTranslation('Отчёт о прибыли'), 'profit-report'],
  [markForTranslation('Реквизиты и документы'), 'auto-service-document-settings', 'documents'],
  [markForTranslation('Узлы диагностики'), 'auto-service-diagnostic-nodes', 'diagnostic-nodes'],
  [markForTranslation('VIN'), 'vin-lookup'],
  [markForTranslation('Роли'), 'roles'],
  [markForTranslation('Должности'), 'positions'],
  [markForTranslation('Пользователи'), 'users'],
  [markForTranslation('Поддержка'), 'support'],
  [markForTranslation('Доработки'), 'dev-tasks', 'my-tasks'],
  [markForTranslation('Настройки'), 'settings', 'system-settings', 'account-settings', 'language'],
  [markForTranslation('Вход и профиль'), 'auth', 'me'],
  [markForTranslation('Дашборд аккаунта'), 'dashboard'],
  [markForTranslation('Журнал активности'), 'activity-log'],
  [markForTranslation('Аккаунты'), 'superadmin', 'accounts'],
]
const sectionLabels = new Map(sections.flatMap(([label, ...segments]) => segments.map((segment) => [segment, label] as const)))

function findSection(segment: string) {
  const known = sectionLabels.get(segment)
  if (known) return known
  if (segment.startsWith('auto-service-supplier-')) return sectionLabels.get('suppliers')
  return segment.startsWith('cashdesk') ? sectionLabels.get('cashdesk') : undefined
}

/** Ids, their placeholders, and words that every section has. */
const namesNoSection = /^(?:\{.*\}|[\da-f]{8}-[\da-f-]{27}|\d+|api|new|edit)$/

/** The section that an address or a route belongs to: the last one that it names. */
export function activitySectionLabel(address: string | null): string {
  if (!address) return ''
  const segments = address.split(/[?#]/, 1)[0]!.toLowerCase().split('/').filter(Boolean)
  if (segments.length === 0) return translate('Главная')
  const label = segments.filter((segment) => !namesNoSection.test(segment)).toReversed().map(findSection).find(Boolean)
  return label ? translate(label) : address
}

const telemetryIdLabels: Record<string, string> = {
  'orders.create': markForTranslation('Новый заказ-наряд'),
  'orders.editor': markForTranslation('Открытие заказ-наряда'),
  'orders.print.work-order': markForTranslation('Печать заказ-наряда'),
  'orders.print.acceptance-act': markForTranslation('Печать акта приёма-передачи'),
  'orders.print.invoice': markForTranslation('Печать счёта'),
  'orders.print.completion-act': markForTranslation('Печать акта выполненных работ'),
  'orders.print.contract': markForTranslation('Печать договора'),
  'orders.inspection-open': markForTranslation('Вкладка «Осмотр»'),
  'orders.defects-open': markForTranslation('Вкладка «Дефектовка»'),
  'orders.diagnostic-open': markForTranslation('Вкладка «Диагностика»'),
  'orders.photo-add': markForTranslation('Добавление фото к заказу'),
  'orders.parts-search': markForTranslation('Поиск запчастей у поставщиков'),
  'orders.bundle-apply': markForTranslation('Применение комплекса работ'),
  'orders.vin-scan': markForTranslation('Сканирование VIN'),
  'clients.create': markForTranslation('Новый клиент'),
  'clients.editor': markForTranslation('Открытие карточки клиента'),
  'vehicles.editor': markForTranslation('Редактор автомобиля'),
  'masters.create': markForTranslation('Новый мастер'),
  'masters.editor': markForTranslation('Открытие карточки мастера'),
  'services.create': markForTranslation('Новая услуга'),
  'bundles.create': markForTranslation('Новый комплекс работ'),
  'posts.create': markForTranslation('Новый пост'),
  'booking.accept': markForTranslation('Заявка принята в работу'),
  'warehouse.create': markForTranslation('Новая позиция склада'),
  'cashdesk.open-shift': markForTranslation('Открытие кассовой смены'),
  'cashdesk.operation': markForTranslation('Кассовая операция'),
  'salary.pay': markForTranslation('Выплата зарплаты'),
  'deposit.create': markForTranslation('Задаток'),
  'support.send': markForTranslation('Сообщение в поддержку'),
  'dev-task.create': markForTranslation('Новая доработка'),
}

/** What a marked button, form or editor is. */
export function telemetryActionLabel(id: string): string {
  if (Object.hasOwn(telemetryIdLabels, id)) return translate(telemetryIdLabels[id]!)
  const [, module] = /^settings\.module-(\d+)$/.exec(id) ?? []
  return module ? translate('Переключение модуля «{name}»', { name: translate(moduleName(Number(module))) }) : id
}

/** The same for a method and a path: "POST api/accounts/{accountId}/auto-service-orders". */
export function activityRequestLabel(request: string): string {
  const [, method, path] = /^(\S*) (.*)$/s.exec(request) ?? []
  if (method === undefined || path === undefined) return request
  return `${activityActionLabel(method, `/${path}`).label} · ${activitySectionLabel(path)}`
}

import { expect, it } from 'vitest'
import { activityActionLabel, activityRequestLabel, activityRoleLabel, activitySectionLabel, telemetryActionLabel } from './activityLabels'

const id = '0199f0a1-7c11-7abc-9def-0123456789ab'

it.each([
  ['POST', '/API/Auth/Login', 'Вход', 'login'],
  ['POST', '/api/auth/logout', 'Выход', 'logout'],
  ['POST', `/api/auth/impersonate/${id}`, 'Вход под пользователем', 'impersonate'],
  ['POST', 'api/auth/login', 'Создание', 'create'],
  ['patch', '/api/users', 'Изменение', 'update'],
  ['GET', '/api/users', 'GET', 'other'],
])('%s %s is "%s"', (method, path, label, kind) => {
  expect(activityActionLabel(method, path)).toEqual({ label, kind })
})

it.each([
  ['api/accounts/{accountId}/auto-service-orders/{orderId}/defects', 'Заказ-наряды'],
  ['api/accounts/{accountId}/cashdesk/shifts/open', 'Касса'],
  [`/api/accounts/${id}/auto-service-supplier-search/rossko/deliveries`, 'Поставщики'],
  ['api/superadmin/accounts/{accountId}/dashboard/active-users', 'Дашборд аккаунта'],
  ['/accounts/{id}/orders/new?from=clients#top', 'Заказ-наряды'],
  [`/Accounts/${id}/edit`, 'Аккаунты'],
  ['/', 'Главная'],
  ['api/123', 'api/123'],
  ['/Unknown?x=1', '/Unknown?x=1'],
  [null, ''],
])('%s belongs to "%s"', (address, section) => {
  expect(activitySectionLabel(address)).toBe(section)
})

it.each([
  [telemetryActionLabel('orders.print.work-order'), 'Печать заказ-наряда'],
  [telemetryActionLabel('settings.module-105'), 'Переключение модуля «Заказ-наряды»'],
  [telemetryActionLabel('settings.module-999'), 'Переключение модуля «999»'],
  [telemetryActionLabel('settings.module-x'), 'settings.module-x'],
  [telemetryActionLabel('constructor'), 'constructor'],
  [activityRequestLabel('POST api/auth/login'), 'Вход · Вход и профиль'],
  [activityRequestLabel('POST'), 'POST'],
  [activityRoleLabel('Employee'), 'Сотрудник'],
  [activityRoleLabel('Robot'), 'Robot'],
  [activityRoleLabel(null), ''],
])('%s', (label, expected) => {
  expect(label).toBe(expected)
})

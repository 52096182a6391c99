import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { Module, moduleIds } from '../../../records/modules'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'

const operator = makeProfile({ Role: 'SuperAdmin', AccountId: null, AccountName: null })
const admin = makeProfile({ Role: 'AccountAdmin' })
const employee = makeProfile({ AccessRights: [10501] })

const sidebar = () => screen.getByRole('complementary')
const textOf = (entry: Element) => entry.textContent?.replaceAll('\u00AD', '') || entry.getAttribute('title')
/** All captions and entries from top to bottom, without the sidebar's head. */
const menu = () => [...sidebar().querySelectorAll('nav :is(a, button, p)')].map(textOf).join(', ')
const currentEntries = () => [...sidebar().querySelectorAll('[aria-current]')].map(textOf)

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

describe('the wide sidebar', () => {
  it.each([
    {
      who: 'the operator',
      user: operator,
      modules: [],
      expected:
        'Главная, Система, Аккаунты, Поддержка, Заявки на демо, Доработки, Журнал активности, ' +
        'Настройки, Telegram-бот, SMTP (Email), Тема, Язык, Пароль и сессии, Журнал действий, Документация',
    },
    {
      who: "a shop's administrator",
      user: admin,
      modules: moduleIds,
      expected:
        'Главная, Автосервис, Заказ-наряды, Поставщики, Документы, Мастера, Клиенты, Онлайн-запись (виджет), Планирование постов, ' +
        'Склад, Запчасти, Бухгалтерия, Зарплата, Касса, Отчёт по кассе, Отчёт по прибыли, ' +
        'Справочники, Услуги, Узлы диагностики, Посты сервиса, Комплексы работ, ' +
        'Поддержка, Поддержка, Доработки, Новая доработка, ' +
        'Настройки, Команда, Пользователи, Роли, Должности, ' +
        'Настройки системы, Модули, Telegram-бот, Оповещения, Тема, Язык, Пароль и сессии, Документация, Аккаунт',
    },
    {
      who: 'an administrator without the documents module, who finds the requisites among the settings',
      user: admin,
      modules: [Module.Warehouse],
      expected:
        'Главная, Склад, Запчасти, Поддержка, Поддержка, Доработки, Новая доработка, ' +
        'Настройки, Мой аккаунт, Реквизиты компании, Команда, Пользователи, Роли, Должности, ' +
        'Настройки системы, Модули, Telegram-бот, Оповещения, Тема, Язык, Пароль и сессии, Документация, Аккаунт',
    },
    {
      who: 'an employee with one right',
      user: employee,
      modules: [Module.Clients, Module.Orders, Module.Planning],
      expected:
        'Главная, Автосервис, Заказ-наряды, Справочники, Услуги, Поддержка, Поддержка, Доработки, Новая доработка, ' +
        'Настройки, Оповещения, Документация, Аккаунт',
    },
    {
      who: 'an employee whose modules are not known yet',
      user: employee,
      modules: [],
      expected: 'Главная, Поддержка, Поддержка, Доработки, Новая доработка, Настройки, Оповещения, Документация, Аккаунт',
    },
  ])('shows $who what he may open', async ({ user, modules, expected }) => {
    openShell(user, { modules })
    await userEvent.click(screen.getByRole('button', { name: 'Настройки' }))
    await waitFor(() => expect(menu()).toBe(expected))
  })

  it('folds a group away', async () => {
    openShell(admin, { modules: [Module.Warehouse] })
    const caption = await screen.findByRole('button', { name: 'Склад', expanded: true })
    await userEvent.click(caption)
    expect(screen.queryByRole('link', { name: 'Запчасти' })).toBeNull()
    await userEvent.click(caption)
    expect(screen.getByRole('link', { name: 'Запчасти' })).toBeTruthy()
  })

  it('unfolds the settings whenever one of their pages is opened', async () => {
    const router = openShell(admin, { address: '/settings?tab=theme' })
    const settings = screen.getByRole('button', { name: 'Настройки' })
    const isUnfolded = () => settings.getAttribute('aria-expanded')
    expect([isUnfolded(), currentEntries()]).toEqual(['true', ['Тема']])

    await userEvent.click(settings)
    expect([isUnfolded(), currentEntries()]).toEqual(['false', []])

    await act(() => router.navigate('/settings?tab=language'))
    expect([isUnfolded(), currentEntries()]).toEqual(['true', ['Язык']])
  })

  it('takes a new task without leaving the page', async () => {
    const router = openShell(employee)
    await userEvent.click(screen.getByRole('button', { name: 'Новая доработка' }))
    expect(screen.getByRole('dialog')).toBeTruthy()
    expect(router.state.location.pathname).toBe('/')
  })
})

it.each([
  { user: admin, address: '/accounts/account-1/orders/order-1/edit', current: ['Заказ-наряды'] },
  { user: admin, address: '/accounts/account-1/cashdesk', current: ['Касса'] },
  { user: admin, address: '/accounts/account-1/cashdesk-report', current: ['Касса', 'Отчёт по кассе'] },
  { user: admin, address: '/account', current: ['Аккаунт'] },
  { user: operator, address: '/accounts/account-1/edit', current: ['Аккаунты'] },
  { user: operator, address: '/accounts/demo-requests', current: ['Заявки на демо'] },
])('marks $current on $address', async ({ user, address, current }) => {
  openShell(user, { address, modules: moduleIds })
  await waitFor(() => expect(currentEntries()).toEqual(current))
})

it.each([
  [0, 'Онлайн-запись (виджет)'],
  [99, 'Онлайн-запись (виджет)99'],
  [100, 'Онлайн-запись (виджет)99+'],
])('counts %i new booking requests', async (newBookings, entry) => {
  openShell(admin, { modules: [Module.Booking], newBookings })
  await waitFor(() => expect(menu()).toContain(`${entry}, `))
})

it('is a rail of all entries in a narrow window', async () => {
  openShell(employee, { windowWidth: 1023, modules: [Module.Orders] })
  await waitFor(() => expect(menu()).toBe('Главная, Заказ-наряды, Услуги, Поддержка, Доработки, Настройки, Документация, Аккаунт'))
  // Its label may break at a hyphen.
  expect(screen.getByRole('link', { name: (name) => name.replaceAll('\u00AD', '') === 'Настройки' }).getAttribute('href')).toBe('/settings?tab=notifications')

  vi.stubGlobal('innerWidth', 1024)
  act(() => void window.dispatchEvent(new Event('resize')))
  expect(menu()).toContain('Автосервис, Заказ-наряды')
})

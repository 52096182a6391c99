/*
 * Gives findFault a Russian source with a German translation and compares the fault it names, or
 * undefined for a sound row. The plural rows rest on German having two categories, "one" and
 * "other", so an added "few" is a fault.
 */
import { expect, it } from 'vitest'
import { findFault } from './checkLanguage'

/**
 * With {n} on both sides of a bar this counts as plural, unlike the TOTP_REQUIRED rows.
 */
const count = '{n} заказ|{n} заказа|{n} заказов'

it.each([
  ['Смена от {date} · {name}', 'Schicht {name}, {date}', undefined],
  ['Смена от {date} · {name}', 'Schicht {name}', 'other placeholders'],
  ['Нет аккаунта? <0>Зарегистрироваться</0>', 'No account? Sign up', 'other tags'],
  ['TOTP_REQUIRED|Введите код', 'TOTP_REQUIRED|Enter the code', undefined],
  ['TOTP_REQUIRED|Введите код', 'Enter the code', 'another code at the start'],
  [count, { one: '{n} Auftrag', other: '{n} Aufträge' }, undefined],
  [count, { one: 'ein Auftrag', other: '{n} Aufträge' }, 'other placeholders'],
  [count, { one: '{n} Auftrag', few: '{n} Aufträge', other: '{n} Aufträge' }, 'other plural forms'],
  [count, '{n} Aufträge', 'one form for all numbers'],
])('finds what a German row would show wrongly: %j, %j', (source, translation, fault) => {
  expect(findFault(source, translation, 'de-DE')).toBe(fault)
})

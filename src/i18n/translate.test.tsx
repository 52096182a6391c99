import { render, screen } from '@testing-library/react'
import { afterEach, beforeAll, describe, expect, it } from 'vitest'
import { textKey } from '../../records/texts'
import { setLanguage } from './languages'
import { provideTables } from './provideTables'
import { serverMessageLoaders } from './tableLoaders'
import { translate, translatePlural, translateRich, translateServerMessage } from './translate'

const rights = '{n} право|{n} права|{n} прав'

beforeAll(() => {
  provideTables('en', {
    'Закрыть': 'Close',
    'Модуль «{name}» выключен': 'Module {name} is off',
    'Сохранить': '',
    'Нет аккаунта? <0>Зарегистрироваться</0>': '<0>Sign up</0> if you have no account',
    [rights]: { one: '{n} right', other: '{n} rights' },
    '{n} день|{n} дня|{n} дней': { few: 'some days', many: '' },
    'Аккаунт не найден': 'No such account',
    'Деталь {0} не найдена': '',
    'Деталь {0} не найдена на складе {1}': 'Store {1} has no part {0}, nor {2}',
    'Цена (в {0}) неверна.': 'Wrong price ({0}).',
    'Пустое имя в строке {n}': 'Line {n} has no name',
  })
  const messages = ['Аккаунт не найден', 'Деталь {0} не найдена', 'Деталь {0} не найдена на складе {1}', 'Цена (в {0}) неверна.', 'Пустое имя в строке {n}']
  serverMessageLoaders['./server-errors.json'] = async () => Object.fromEntries(messages.map((text) => [textKey(text), text]))
})

afterEach(() => setLanguage('ru'))

it('finds texts by the keys that all tables share', () => {
  expect(['abc', 'Закрыть', 'Аккаунт не найден'].map(textKey)).toEqual(['1dtlchkfkb1', '12n3gbcjcf9', '1xe0kgspv97'])
})

describe('translate', () => {
  it('fills the placeholders that have a value, once', () => {
    const source = 'Модуль «{name}» выключен'
    expect(translate(source)).toBe(source)
    expect(translate(source, { name: null })).toBe(source)
    expect(translate(source, { name: '{name} $&' })).toBe('Модуль «{name} $&» выключен')
    expect(translate('{n}', { n: 1234567.5 })).toBe('1234567.5')
  })

  it('shows Russian where a translation is missing, empty or of another kind', async () => {
    await setLanguage('en')
    expect(translate('Закрыть')).toBe('Close')
    expect(translate('Модуль «{name}» выключен', { name: 'Склад' })).toBe('Module Склад is off')
    expect(['Отмена', 'Сохранить', rights].map((source) => translate(source))).toEqual(['Отмена', 'Сохранить', rights])
  })

  it('keeps amounts and values in order within Arabic sentences', async () => {
    provideTables('ar', { 'От 9 900 ₽, звоните: {phone}': 'من 9 900 ₽، اتصل: {phone}', '{0} % от {1} ₽': '{0}% من {1} ₽' })
    await setLanguage('ar')
    expect(translate('От 9 900 ₽, звоните: {phone}', { phone: '+7 900' })).toBe('من 9\u00a0900 ₽، اتصل: \u2068+7 900\u2069')
    expect(translate('{0} % от {1} ₽', { 0: 40, 1: '3,000' })).toBe('\u2068\u206840\u2069%\u2069 من \u2068\u20683,000\u2069 ₽\u2069')
  })
})

describe('translatePlural', () => {
  it.each([
    [1, '1 право'], [21, '21 право'], [3, '3 права'], [0, '0 прав'], [5, '5 прав'], [12, '12 прав'], [1.5, '1.5 прав'],
  ])('counts %d in Russian', (count, text) => {
    expect(translatePlural(rights, count)).toBe(text)
  })

  it('makes do with the forms there are', async () => {
    expect(translatePlural('{n} шт.|{n} штуки', 5)).toBe('5 штуки')
    expect(translatePlural('{n} шт.', 5)).toBe('5 шт.')
    await setLanguage('en')
    expect(translatePlural('{n} день|{n} дня|{n} дней', 1)).toBe('some days')
  })

  it('follows the rules of the language', async () => {
    await setLanguage('en')
    expect([1, 21].map((count) => translatePlural(rights, count))).toEqual(['1 right', '21 rights'])
    expect(translatePlural(rights, 1000, { n: '1,000' })).toBe('1,000 rights')
  })
})

describe('translateRich', () => {
  const source = 'Вы вошли как <0>{name}</0> ({email})'
  const user = { name: 'Анна Петрова', email: 'anna@example.com' }

  it('hands the tagged parts to their renderers, wherever the language puts them', async () => {
    const { container, rerender } = render(translateRich(source, [(text) => <b>{text}</b>], user))
    expect(container.innerHTML).toBe('Вы вошли как <b>Анна Петрова</b> (anna@example.com)')

    await setLanguage('en')
    rerender(translateRich('Нет аккаунта? <0>Зарегистрироваться</0>', { 0: (text) => <a href="/register">{text}</a> }))
    expect(screen.getByRole('link', { name: 'Sign up' })).toBeTruthy()
    expect(container.textContent).toBe('Sign up if you have no account')
  })

  it('shows tags without a renderer, and what is no tag, as text', () => {
    expect(translateRich(source, {}, user)).toEqual(['Вы вошли как ', 'Анна Петрова', ' (anna@example.com)'])
    expect(translateRich('a<0/>b <1>c < d', {})).toEqual(['a', 'b <1>c < d'])
  })
})

describe('translateServerMessage', () => {
  const message = 'Деталь «A-1»\nфильтр не найдена на складе Основной'

  it('leaves Russian alone', () => {
    expect(translateServerMessage('Аккаунт не найден')).toBe('Аккаунт не найден')
  })

  it('recognises messages with names filled in', async () => {
    await setLanguage('en')
    expect(translateServerMessage('Аккаунт не найден')).toBe('No such account')
    expect(translateServerMessage(message)).toBe('Store Основной has no part «A-1»\nфильтр, nor ')
    expect(translateServerMessage('Цена (в рублях) неверна.')).toBe('Wrong price (рублях).')
    expect(translateServerMessage('Пустое имя в строке 7')).toBe('Line 7 has no name')
  })

  it('keeps the text of the back end when the first template that fits has no translation', async () => {
    await setLanguage('en')
    expect(translateServerMessage('Деталь A-1 не найдена')).toBe('Деталь A-1 не найдена')
    expect(translateServerMessage('Цена (в рублях) невернаX')).toBe('Цена (в рублях) невернаX')
  })
})

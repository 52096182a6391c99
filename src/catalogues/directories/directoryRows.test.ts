import { expect, it } from 'vitest'
import { findFault, moveRow } from './directoryRows'

const rowsOf = (names: string[]) => names.map((Name, at) => ({ key: `n_${at}`, Id: null, Name, IsActive: true }))

it.each([
  [0, 2, ['Подвеска', 'Тормоза', 'Двигатель']],
  [2, 0, ['Тормоза', 'Двигатель', 'Подвеска']],
  [1, 1, ['Двигатель', 'Подвеска', 'Тормоза']],
])('a row dragged from %i to %i', (from, to, order) => {
  expect(moveRow(rowsOf(['Двигатель', 'Подвеска', 'Тормоза']), from, to).map((row) => row.Name)).toEqual(order)
})

it.each([
  [['Подъёмник 1', 'Подъёмник 2'], undefined],
  [['Подъёмник 1', ' подъёмник 1 ', ''], 'Повторяющееся имя: «подъёмник 1»'],
  [['Подъёмник 1', 'Яма', '  ', 'Яма'], 'Пустое имя в строке 3'],
])('the names %j', (names, fault) => {
  expect(findFault(rowsOf(names))).toBe(fault)
})

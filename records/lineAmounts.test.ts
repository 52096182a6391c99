import { describe, expect, test } from 'vitest'
import { leftToPay, masterTerms, orderTotal, partLineSaleAmount, salePriceFromMarkup, serviceLineClientAmount, serviceLineMasterCost } from './lineAmounts'
import { addUp, amountOf, roundMoney } from './money'
import { ClientPricingMode, MasterPricingMode } from './orders'

const byPrice = (ClientPrice: number | null, ClientQuantity: number | null = 1) => ({ ClientPricingMode: ClientPricingMode.Price, ClientPrice, ClientQuantity })
const byHour = (ClientHourlyRate: number | null, ClientHours: number | null) => ({
  ClientPricingMode: ClientPricingMode.HourlyRate,
  ClientHourlyRate,
  ClientHours,
  // Left over from the other tariff.
  ClientPrice: 99,
  ClientQuantity: 9,
})

test.each([
  { factors: [1.005], amount: 1.01 },
  { factors: [-1.005], amount: -1.01 },
  { factors: [0.1, 3], amount: 0.3 },
  { factors: [800.35, 1.5], amount: 1200.53 },
  // 299857004.47499994: too many digits for a binary fraction.
  { factors: [393_464.2302, 762.0947], amount: 299_857_004.47 },
  { factors: [999_999_999_999.99, 1], amount: 999_999_999_999.99 },
])('$factors make $amount', ({ factors, amount }) => {
  expect(amountOf(...factors)).toBe(amount)
})

test('sums and single amounts keep their kopecks, however much was typed', () => {
  expect(addUp([0.1, 0.2])).toBe(0.3)
  expect(addUp(Array<number>(1000).fill(0.07))).toBe(70)
  expect([1.005, -1.005, 1.00499, 0.004, 10.075].map(roundMoney)).toEqual([1.01, -1.01, 1, 0, 10.08])
  expect(amountOf(1e308, 5)).toBe(Infinity)
})

test.each([
  { title: 'price and quantity', line: byPrice(1250, 2), amount: 2500 },
  { title: 'an emptied quantity is one piece', line: byPrice(1500, null), amount: 1500 },
  { title: 'a typed 0 stays 0', line: byPrice(1500, 0), amount: 0 },
  { title: 'an empty price', line: byPrice(null, 3), amount: 0 },
  { title: 'hours', line: byHour(800, 1.5), amount: 1200 },
  { title: 'empty hours', line: byHour(800, null), amount: 0 },
  { title: 'a discount', line: byPrice(-100.005), amount: -100.01 },
])('the client pays $amount: $title', ({ line, amount }) => {
  expect(serviceLineClientAmount(line)).toBe(amount)
})

describe('a master', () => {
  const master = { MasterId: 'm' }
  test.each([
    { line: { ...byPrice(2500), MasterId: null, MasterPricingMode: MasterPricingMode.Price, MasterPrice: 500 }, pay: 0 },
    { line: { ...byPrice(2500), ...master, MasterPricingMode: MasterPricingMode.Price, MasterPrice: 500, MasterQuantity: 2 }, pay: 1000, terms: '500 ₽ × 2' },
    { line: { ...byPrice(2500), ...master, MasterPricingMode: MasterPricingMode.Price, MasterPrice: 500 }, pay: 500, terms: '500 ₽ × 1' },
    { line: { ...byPrice(2500), ...master, MasterPricingMode: MasterPricingMode.HourlyRate, MasterHourlyRate: 800, MasterHours: 1.5 }, pay: 1200, terms: '800 ₽/ч × 1,5 ч' },
    { line: { ...byPrice(1250, 2), ...master, MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 40 }, pay: 1000, terms: '40 % от 2 500 ₽' },
    { line: { ...byPrice(100.1), ...master, MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 35 }, pay: 35.04, terms: '35 % от 100,1 ₽' },
    // 33.335 would be rounded twice: 33.34, and then 16.67 to 16.68.
    { line: { ...byHour(22.2234, 1.5), ...master, MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 50 }, pay: 16.67, terms: '50 % от 33,34 ₽' },
  ])('earns $pay by "$terms"', ({ line, pay, terms }) => {
    expect(serviceLineMasterCost(line)).toBe(pay)
    if (terms) expect(masterTerms(line).replaceAll('\u00a0', ' ')).toBe(terms)
  })
})

test('an order costs the sum of its rounded lines, and deposits may exceed it', () => {
  const order = { Services: [byHour(33.33, 0.1), byHour(33.33, 0.1)], Parts: [{ SalePrice: 10.125, Quantity: 3 }, { SalePrice: -5, Quantity: 1 }] }
  expect(order.Services.map(serviceLineClientAmount)).toEqual([3.33, 3.33])
  expect(order.Parts.map(partLineSaleAmount)).toEqual([30.38, -5])
  expect(orderTotal(order)).toBe(32.04)
  expect(leftToPay(order, [{ Amount: 30 }, { Amount: 2.14 }])).toBe(-0.1)
})

test.each([
  [1000, 30, 1300],
  [99.99, 35, 134.99],
  [1.005, 0, 1],
])('bought at %d with %d %% on top, a part sells at %d', (purchasePrice, markup, price) => {
  expect(salePriceFromMarkup(purchasePrice, markup)).toBe(price)
})

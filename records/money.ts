/*
 * Sums in roubles. They are computed in whole numbers: as a binary fraction 1.005 × 100 is 100.49999999999999,
 * and a kopeck is lost. Halves of a kopeck are rounded away from zero.
 */

/** Prices, rates, hours and quantities are kept to four decimals. */
const FACTOR_UNITS = 10_000

/** The product of all factors, rounded once. */
export function amountOf(...factors: number[]): number {
  const wholeFactors = factors.map((factor) => Math.round(factor * FACTOR_UNITS))
  // Too large for whole numbers. No price is, but a slip of the finger may type one.
  if (!wholeFactors.every(Number.isSafeInteger)) return roundMoney(factors.reduce((product, factor) => product * factor, 1))
  const product = wholeFactors.reduce((all, factor) => all * BigInt(factor), 1n)
  const unitsPerKopeck = BigInt(FACTOR_UNITS) ** BigInt(factors.length) / 100n
  const half = product < 0n ? -unitsPerKopeck / 2n : unitsPerKopeck / 2n
  return Number((product + half) / unitsPerKopeck) / 100
}

/** The sum of amounts that are rounded already, so that every table adds up. */
export const addUp = (amounts: number[]): number => amounts.reduce((kopecks, amount) => kopecks + Math.round(amount * 100), 0) / 100

/** An amount as it is paid and stored: in whole kopecks. */
export const roundMoney = (amount: number) => roundTo(100, amount)

/** A price, rate or quantity as it is stored. */
export const roundRate = (rate: number) => roundTo(FACTOR_UNITS, rate)

function roundTo(units: number, value: number) {
  // 15 digits are what a number holds without the noise of its binary fraction.
  const wholeUnits = Math.round(Number(Math.abs(value * units).toPrecision(15)))
  return (Math.sign(value) * wholeUnits) / units
}

/** All our languages' formats put a hyphen before numbers below zero. */
export const withMinusSign = (number: string) => number.replace('-', '−')

import { stat } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { hashPassword, isPassword } from './passwords'

test('many sign-ins at once keep nobody waiting for files', async () => {
  let hashed = 0
  const hashes = Promise.all(
    Array.from({ length: 8 }, async (_, at) => {
      await hashPassword('secret', `sender ${at}`)
      hashed++
    }),
  )
  for (let read = 0; read < 10; read++) await stat('.')
  expect(hashed).toBe(0)
  await hashes
})

test('guesses wait behind others of their sender, not the sign-ins of everybody else', async () => {
  const judged: string[] = []
  const judge = async (sender: string) => {
    await isPassword('guess', undefined, sender)
    judged.push(sender)
  }
  await Promise.all(['stranger', 'stranger', 'stranger', 'stranger', 'colleague'].map(judge))
  expect(judged.indexOf('colleague')).toBeLessThan(2)
})

test('a password is known by its hash alone, to the letter', async () => {
  const hash = await hashPassword(' Пароль 1')
  expect(await Promise.all([' Пароль 1', 'Пароль 1', ''].map((typed) => isPassword(typed, hash)))).toEqual([true, false, false])
  expect(await isPassword('')).toBe(false)
})

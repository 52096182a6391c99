import { beforeEach, expect, test, vi } from 'vitest'
import { useStandIn } from '../testing/standIn'
import { callService, contentOf } from './callService'

const standIn = useStandIn()
const warn = vi.spyOn(console, 'warn').mockReturnValue()
beforeEach(() => warn.mockClear())

const ask = async (address = standIn.address) =>
  contentOf(await callService('Росско', `${address}/bot-secret/search`, { headers: { authorization: 'secret' }, body: { Key1: 'secret' } }))

test('a service is asked in JSON and answers so', async () => {
  standIn.answer = () => ({ body: [{ Name: 'Фильтр' }] })
  expect(await ask()).toEqual([{ Name: 'Фильтр' }])
  expect(standIn.questions).toEqual([{ method: 'POST', path: '/bot-secret/search', authorization: 'secret', body: '{"Key1":"secret"}' }])
  expect(warn).not.toHaveBeenCalled()
})

test.each([
  ['is down', { status: 503 }, 424, 'Сервер Росско временно недоступен (HTTP 503)'],
  ['has had enough', { status: 429 }, 429, 'Превышен лимит запросов к Росско. Подождите минуту'],
  ['refuses the key', { status: 401 }, 424, 'Ошибка авторизации у Росско. Проверьте API-ключи'],
  ['refuses the question', { status: 422 }, 424, 'Росско: ошибка 422'],
  ['talks nonsense', { body: '<html>secret' }, 424, 'Ошибка чтения данных от Росско'],
  ['says too much', { body: JSON.stringify('long'.repeat(1_500_000)) }, 424, 'Ошибка чтения данных от Росско'],
  ['finds no end', { body: '['.repeat(100_000) + ']'.repeat(100_000) }, 424, 'Ошибка чтения данных от Росско'],
  ['says nothing', undefined, 424, 'Росско не отвечает. Попробуйте позже'],
])('one that %s is named, and no secret', async (_title, answer, status, text) => {
  standIn.answer = () => answer
  const limit = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.timeout(2000))
  await expect(ask()).rejects.toMatchObject({ status, texts: [text] })
  limit.mockRestore()
  expect(warn).toHaveBeenCalledOnce()
  expect(warn.mock.calls.join()).not.toContain('secret')
})

test('a redirect takes no keys elsewhere', async () => {
  standIn.answer = ({ path }) => (path === '/elsewhere' ? {} : { status: 307, location: '/elsewhere' })
  await expect(ask()).rejects.toMatchObject({ status: 424, texts: ['Росско: ошибка 307'] })
  expect(standIn.questions).toHaveLength(1)
})

test.each(['http://127.0.0.1:1', 'no address'])('nor where nobody listens: %s', async (address) => {
  await expect(ask(address)).rejects.toMatchObject({ status: 424, texts: ['Сервер Росско временно недоступен'] })
  expect(warn.mock.calls.join()).toMatch(/^Росско gave no usable answer: \w+$/)
})

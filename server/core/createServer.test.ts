import { expect, test, vi } from 'vitest'
import { attempts } from '../tables/core'
import { ask, useTestServer } from '../testing/testServer'
import { type Access, anybody } from './access'
import { db } from './database'
import { Refusal } from './Refusal'
import { type ApiRequest, get, post } from './requests'

interface GuestRequest extends ApiRequest {
  guest: string
}
/** As accesses do, it answers with a request of its own making. */
const guest: Access<GuestRequest> = { isOfAccount: false, admit: async (request) => ({ ...request, guest: 'Ольга' }) }

useTestServer([
  post('changes', anybody, ({ afterCommit }) => {
    afterCommit(() => {
      throw new Error('The disk is full')
    })
    return 'stored'
  }),
  post('refused', guest, async ({ tx, guest }) => {
    await tx.insert(attempts).values({ Kind: 'refused', Key: guest })
    throw new Refusal(409, 'Нельзя')
  }),
  get('counted-twice', anybody, async ({ tx }) => {
    const before = await tx.$count(attempts)
    await db.insert(attempts).values({ Kind: 'colleague', Key: '' })
    return [before, await tx.$count(attempts)]
  }),
])

test('what can not be answered at all is refused in the words of every refusal', async () => {
  const refusal = { Errors: ['Некорректный запрос'], Content: null, TotalCount: null }
  expect((await ask('GET', 'nowhere')).reply.json()).toEqual({ Status: 404, ...refusal })
  expect((await ask('POST', 'changes/%zz')).reply.json()).toEqual({ Status: 400, ...refusal })
})

test('a stored change is a success, whatever becomes of what follows it', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await ask('POST', 'changes')).toMatchObject({ status: 200, content: 'stored' })
  expect(log).toHaveBeenCalledOnce()
  log.mockRestore()
})

test('of a refused change nothing stays', async () => {
  expect((await ask('POST', 'refused')).status).toBe(409)
  expect(await db.$count(attempts)).toBe(0)
})

test('a reader sees one state, whatever a colleague stores meanwhile', async () => {
  expect((await ask('GET', 'counted-twice')).content).toEqual([0, 0])
  expect((await ask('GET', 'counted-twice')).content).toEqual([1, 1])
})

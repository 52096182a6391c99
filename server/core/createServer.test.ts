import { expect, test, vi } from 'vitest'
import { ask, useTestServer } from '../testing/testServer'
import { anybody } from './access'
import { post } from './requests'

useTestServer([
  post('changes', anybody, ({ afterCommit }) => {
    afterCommit(() => {
      throw new Error('The disk is full')
    })
    return 'stored'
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

import type { ReactNode } from 'react'
import type { UserProfile } from '../../records/identity'
import { Module } from '../../records/modules'
import { makeProfile } from './makeProfile'
import { openShell } from './openShell'

const account = '/api/accounts/account-1'

/**
 * For tests: a tab by itself. `answers` by method and path below the account; a path without one has lost its connection.
 * The returned list gets what is sent.
 */
export function openTab(tab: ReactNode, answers: Record<string, object>, user: Partial<UserProfile> = { Role: 'AccountAdmin' }) {
  const sent: [string, object][] = []
  openShell(makeProfile(user), {
    address: '/accounts/account-1/tab',
    pages: { 'accounts/:accountId/tab': tab },
    modules: [Module.Orders, Module.Bundles],
    answer(path, { method, body }) {
      if (!path.startsWith(account) || path.endsWith('/modules')) return undefined
      const request = `${method} ${path.slice(account.length)}`
      if (body) sent.push([request, JSON.parse(String(body))])
      const answer = answers[request]
      if (!answer) throw new TypeError('Failed to fetch')
      return answer
    },
  })
  return sent
}

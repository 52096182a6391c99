import { useEffect, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import type { ApiResponse } from '../../records/api'
import { offlineEnvelope } from '../core/requests'
import { useLoaded } from '../core/useLoaded'

/** What the back end says to the link in a letter through which the page was opened; null until it has answered. */
export function useLinkReply<Content>(ask: (token: string) => Promise<ApiResponse<Content>>, textWithoutToken: string) {
  const token = useLinkToken()
  const { data, pending, reload } = useLoaded<ApiResponse<Content>>(token || null, '', {
    // A refusal is an answer, too.
    read: async () => ({ Status: 200, Content: await ask(token).catch(offlineEnvelope) }),
  })
  const missing: ApiResponse<Content> = { Status: 400, Errors: [textWithoutToken] }
  const answer = token ? data : missing
  return { token, reply: pending ? null : answer, askAgain: reload }
}

/** Read once: it opens an account, and so stays neither in the address bar nor in the history. */
function useLinkToken() {
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [token] = useState(() => query.get('token') ?? '')
  const isInAddress = query.has('token')

  useEffect(() => {
    if (isInAddress) void navigate({ search: '' }, { replace: true })
  }, [isInAddress, navigate])

  return token
}

import { useEffect, useRef } from 'react'
import type { SupportMessage } from '../../records/support'
import { useAuth } from '../core/AuthProvider'
import { translate } from '../i18n/translate'
import { announce } from '../ui/announce'
import { isOwnMessage } from './useConversation'

/** Reads aloud what comes into an open chat. */
export function useAnnouncedMessages(messages: SupportMessage[] | null) {
  const { isSuperAdmin } = useAuth()
  const known = useRef<Set<string>>(null)

  useEffect(() => {
    if (!messages) return
    const former = known.current
    known.current = new Set(messages.map(({ Id }) => Id))
    for (const message of former ? messages.filter(({ Id }) => !former.has(Id)) : []) {
      const { AuthorName, Body, Attachments } = message
      const content = [Body, ...Attachments.map(({ FileName }) => FileName)].filter(Boolean).join(', ')
      announce(isOwnMessage(message, isSuperAdmin) ? translate('Доставлено') : `${AuthorName}: ${content}`)
    }
  }, [messages, isSuperAdmin])
}

import { createContext, useContext, useEffect, useEffectEvent, useMemo, useRef, useState, type ReactNode } from 'react'
import type { SupportMessage } from '../../../records/support'
import { useAuth } from '../../core/AuthProvider'
import { keepHubConnection } from './hubConnection'

type MessageAdded = [message: SupportMessage]
type ThreadRead = [threadId: string, bySupport: boolean]
type MessageEdited = [threadId: string, messageId: string]

/** Adds a callback and returns the function that removes it again. */
type Subscribe<Args extends unknown[]> = (callback: (...args: Args) => void) => () => void

interface SignalR {
  connected: boolean
  onSupportMessageAdded: Subscribe<MessageAdded>
  onSupportThreadRead: Subscribe<ThreadRead>
  onSupportMessageEdited: Subscribe<MessageEdited>
  /** The connection is back after a break, during which events may have been missed. */
  onReconnected: Subscribe<[]>
}

const SignalRContext = createContext<SignalR | null>(null)

/** Holds the application's one connection to the hub while somebody is signed in. */
export function SignalRProvider({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const [connected, setConnected] = useState(false)
  const [events] = useState(createEvents)
  const wasConnected = useRef(false)
  // Every connect takes the token of the moment, so a refreshed one is no reason to connect anew.
  const userId = user?.AccessToken ? user.UserId : null

  useEffect(() => {
    if (!userId) {
      wasConnected.current = false
      return
    }
    const disconnect = keepHubConnection({
      handlers: {
        SupportMessageAdded: events.messageAdded.send,
        SupportThreadRead: events.threadRead.send,
        SupportMessageEdited: events.messageEdited.send,
      },
      onStateChange: (isConnected, afterBreak) => {
        setConnected(isConnected)
        if (!isConnected) return
        if (afterBreak || wasConnected.current) events.reconnected.send()
        wasConnected.current = true
      },
    })
    return () => {
      disconnect()
      setConnected(false)
    }
  }, [userId, events])

  const signalR = useMemo(
    () => ({
      connected,
      onSupportMessageAdded: events.messageAdded.subscribe,
      onSupportThreadRead: events.threadRead.subscribe,
      onSupportMessageEdited: events.messageEdited.subscribe,
      onReconnected: events.reconnected.subscribe,
    }),
    [connected, events],
  )
  return <SignalRContext value={signalR}>{children}</SignalRContext>
}

export function useSignalR(): SignalR {
  const signalR = useContext(SignalRContext)
  if (!signalR) throw new Error('useSignalR must be used within SignalRProvider')
  return signalR
}

interface SupportEventHandlers {
  onMessageAdded?: (...args: MessageAdded) => void
  onThreadRead?: (...args: ThreadRead) => void
  onMessageEdited?: (...args: MessageEdited) => void
  onReconnected?: () => void
}

/** Calls the handlers of the latest render on the support chat's events. */
export function useSupportEvents(handlers: SupportEventHandlers) {
  const { onSupportMessageAdded, onSupportThreadRead, onSupportMessageEdited, onReconnected } = useSignalR()
  const latest = useEffectEvent(() => handlers)

  useEffect(() => {
    const unsubscribes = [
      onSupportMessageAdded((...args) => latest().onMessageAdded?.(...args)),
      onSupportThreadRead((...args) => latest().onThreadRead?.(...args)),
      onSupportMessageEdited((...args) => latest().onMessageEdited?.(...args)),
      onReconnected(() => latest().onReconnected?.()),
    ]
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe()
    }
  }, [onSupportMessageAdded, onSupportThreadRead, onSupportMessageEdited, onReconnected])
}

function createEvents() {
  return {
    messageAdded: createEvent<MessageAdded>(),
    threadRead: createEvent<ThreadRead>(),
    messageEdited: createEvent<MessageEdited>(),
    reconnected: createEvent<[]>(),
  }
}

/** An event with any number of subscribers, who outlive every connection. */
function createEvent<Args extends unknown[]>() {
  const callbacks = new Set<(...args: Args) => void>()
  return {
    send: (...args: Args) => {
      for (const callback of callbacks) callback(...args)
    },
    subscribe: (callback: (...args: Args) => void) => {
      callbacks.add(callback)
      return () => {
        callbacks.delete(callback)
      }
    },
  }
}

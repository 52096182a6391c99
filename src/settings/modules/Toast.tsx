import { useEffect, useEffectEvent } from 'react'
import { createPortal } from 'react-dom'
import { Notice } from '../../ui/feedback/Notice'

export interface ToastMessage {
  text: string
  isError?: boolean
}

/** Says over the page what has become of a change, and goes by itself. A new message begins its time anew. */
export function Toast({ message, onEnd }: { message: ToastMessage; onEnd: () => void }) {
  const end = useEffectEvent(onEnd)
  useEffect(() => {
    const timer = setTimeout(() => end(), message.isError ? 6000 : 3000)
    return () => clearTimeout(timer)
  }, [message])

  return createPortal(
    <div className="pointer-events-none fixed inset-x-0 bottom-[max(--spacing(6),env(safe-area-inset-bottom))] z-110 flex justify-center">
      <Notice tone={message.isError ? 'error' : 'info'} className="pointer-events-auto max-w-[min(92%,28rem)] shadow-float">
        {message.text}
      </Notice>
    </div>,
    document.body,
  )
}

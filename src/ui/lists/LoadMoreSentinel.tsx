import { useEffect, useRef } from 'react'
import { translate } from '../../i18n/translate'

interface LoadMoreSentinelProps {
  hasMore: boolean
  /** The next page is under way. */
  loading: boolean
  onLoadMore: () => void
}

/** Stands after a list's last row and asks for the next page before the user gets there. */
export function LoadMoreSentinel({ hasMore, loading, onLoadMore }: LoadMoreSentinelProps) {
  const line = useRef<HTMLParagraphElement>(null)

  useEffect(() => {
    if (!line.current || !hasMore || loading) return
    // It reports at once, too: a page that doesn't fill the screen is followed by the next.
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && onLoadMore(), {
      // A margin counts only at the edges of the element that scrolls.
      root: findScroller(line.current),
      rootMargin: '400px 0px',
    })
    observer.observe(line.current)
    return () => observer.disconnect()
  }, [hasMore, loading, onLoadMore])

  if (!hasMore && !loading) return null
  return (
    <p ref={line} aria-live="polite" className="py-3 text-center text-muted">
      {loading ? translate('Загружаем ещё…') : '\u00a0'}
    </p>
  )
}

/** Null stands for the window. What only scrolls sideways has all its rows in view. */
function findScroller(element: Element): Element | null {
  let parent = element.parentElement
  while (parent && !(parent.scrollHeight > parent.clientHeight && /auto|scroll/.test(getComputedStyle(parent).overflowY))) parent = parent.parentElement
  return parent
}

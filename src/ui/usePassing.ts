import { useEffect, useState } from 'react'

/** What is shown for a moment and goes by itself, such as "Скопировано". Shown anew, it begins its time anew. */
export function usePassing<Value>(first: Value | null = null, firstMs = 3000) {
  const [shown, setShown] = useState({ value: first, ms: firstMs })

  useEffect(() => {
    if (shown.value === null) return
    const timer = setTimeout(() => setShown({ ...shown, value: null }), shown.ms)
    return () => clearTimeout(timer)
  }, [shown])

  return [shown.value, (value: Value, ms = 3000) => setShown({ value, ms })] as const
}

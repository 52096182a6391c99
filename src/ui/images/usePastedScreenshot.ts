import { useEffect, useEffectEvent } from 'react'
import { pastedFiles } from '../../core/pastedFiles'

/** Takes the picture that somebody pastes, wherever on the page the cursor is. */
export function usePastedScreenshot(onScreenshot: (screenshot: File) => void) {
  const take = useEffectEvent(onScreenshot)
  useEffect(() => {
    function takeImage({ clipboardData }: ClipboardEvent) {
      const image = pastedFiles(clipboardData).find(({ type }) => type.startsWith('image/'))
      if (image) take(new File([image], `screenshot_${Date.now()}.png`, { type: image.type }))
    }
    window.addEventListener('paste', takeImage)
    return () => window.removeEventListener('paste', takeImage)
  }, [])
}

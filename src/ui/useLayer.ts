import { useEffect, useEffectEvent } from 'react'
import { addLayer } from './layers'

/** For what lies on top: Escape and the phone's back button close it before anything below, and before they leave the page. */
export function useLayer(onClose: () => void, isOpen = true) {
  const close = useEffectEvent(onClose)
  useEffect(() => (isOpen ? addLayer(() => close()) : undefined), [isOpen])
}

import { type PointerEvent, useRef, useState } from 'react'

interface Point {
  x: number
  y: number
}

/** How a picture is shifted from the middle of its frame, in pixels, and enlarged. */
interface View extends Point {
  scale: number
}

const wholePicture: View = { x: 0, y: 0, scale: 1 }
const MAX_SCALE = 5
const SWIPE_PIXELS = 60

/**
 * Looking at a picture by touch: two fingers enlarge it, one moves it about. While all of it is in view, one finger
 * turns to the next picture (`onSwipe(1)`) or back. The handlers belong to the frame, which needs the class `touch-none`.
 */
export function useTouchView(onSwipe: (step: 1 | -1) => void) {
  const [view, setView] = useState(wholePicture)
  const fingers = useRef(new Map<number, Point>())

  function touch(event: PointerEvent) {
    if (event.pointerType !== 'mouse') fingers.current.set(event.pointerId, fromMiddle(event))
  }

  function move(event: PointerEvent) {
    if (!fingers.current.has(event.pointerId)) return
    const before = gripOf(fingers.current)
    fingers.current.set(event.pointerId, fromMiddle(event))
    const now = gripOf(fingers.current)
    const { width, height } = event.currentTarget.getBoundingClientRect()
    setView((present) => keepInFrame(followFingers(present, before, now), width, height))
  }

  function release(event: PointerEvent) {
    if (!fingers.current.delete(event.pointerId) || view.scale > 1) return
    setView(wholePicture)
    const isSwipe = event.type === 'pointerup' && fingers.current.size === 0 && Math.abs(view.x) > SWIPE_PIXELS
    if (isSwipe) onSwipe(view.x < 0 ? 1 : -1)
  }

  return {
    frameHandlers: { onPointerDown: touch, onPointerMove: move, onPointerUp: release, onPointerCancel: release },
    pictureStyle: { transform: `translate(${view.x}px, ${view.y}px) scale(${view.scale})` },
    isWhole: view === wholePicture,
  }
}

function fromMiddle({ currentTarget, clientX, clientY }: PointerEvent): Point {
  const { left, top, width, height } = currentTarget.getBoundingClientRect()
  return { x: clientX - left - width / 2, y: clientY - top - height / 2 }
}

/** Where the fingers are on the whole, and how far apart. */
function gripOf(fingers: Map<number, Point>) {
  const [first = wholePicture, second = first] = fingers.values()
  return {
    x: (first.x + second.x) / 2,
    y: (first.y + second.y) / 2,
    spread: Math.hypot(first.x - second.x, first.y - second.y) || 1,
  }
}

type Grip = ReturnType<typeof gripOf>

/** What lay under the fingers stays there. */
function followFingers(view: View, before: Grip, now: Grip): View {
  const scale = Math.min(MAX_SCALE, Math.max(1, (view.scale * now.spread) / before.spread))
  const growth = scale / view.scale
  return { scale, x: now.x - (before.x - view.x) * growth, y: now.y - (before.y - view.y) * growth }
}

/** A whole picture follows the finger sideways, to be turned; an enlarged one moves as far as its edges. */
function keepInFrame({ x, y, scale }: View, width: number, height: number): View {
  if (scale === 1) return { x, y: 0, scale }
  const [maxX, maxY] = [(width * (scale - 1)) / 2, (height * (scale - 1)) / 2]
  return { x: Math.min(maxX, Math.max(-maxX, x)), y: Math.min(maxY, Math.max(-maxY, y)), scale }
}

import { type PointerEvent, useEffect, useEffectEvent, useRef } from 'react'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/buttons/Button'
import { beginStroke, continueStroke, endStroke, type Stroke } from './ink'

interface SignaturePadProps {
  /** The data URL of a picture; null for no signature. */
  value: string | null
  onChange: (value: string | null) => void
}

/** Finer than any screen shows it, so that the signature stays sharp when the phone is turned and in print. */
const PAPER_WIDTH = 1200
const PAPER_HEIGHT = 480

/** The client signs here, with a finger, a pen or the mouse. */
export function SignaturePad({ value, onChange }: SignaturePadProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const stroke = useRef<Stroke | null>(null)
  const findPaper = () => canvas.current?.getContext('2d')

  const showValue = useEffectEvent(() => {
    const paper = findPaper()
    if (!paper) return
    if (value) drawPicture(paper, value)
    else clearPaper(paper)
  })
  useEffect(() => showValue(), [])

  function begin(event: PointerEvent<HTMLCanvasElement>) {
    const paper = findPaper()
    // The palm and further fingers leave no ink.
    if (!paper || !event.isPrimary || event.button !== 0) return
    event.currentTarget.setPointerCapture(event.pointerId)
    stroke.current = beginStroke(paper, event)
  }

  function draw({ isPrimary, nativeEvent }: PointerEvent) {
    if (!stroke.current || !isPrimary) return
    // A fast hand is at several places between two frames.
    for (const event of nativeEvent.getCoalescedEvents?.() ?? [nativeEvent]) continueStroke(stroke.current, event)
  }

  function finish({ isPrimary, currentTarget }: PointerEvent<HTMLCanvasElement>) {
    if (!stroke.current || !isPrimary) return
    endStroke(stroke.current)
    stroke.current = null
    onChange(currentTarget.toDataURL())
    // Drawing takes the focus from no text field, whose keyboard would go on hiding "Сохранить".
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }

  function clear() {
    const paper = findPaper()
    if (paper) clearPaper(paper)
    onChange(null)
  }

  return (
    <div>
      <p className="mb-1.5 font-medium">{translate('Подпись клиента')}</p>
      <canvas
        ref={canvas}
        width={PAPER_WIDTH}
        height={PAPER_HEIGHT}
        aria-label={translate('Подпись клиента')}
        onPointerDown={begin}
        onPointerMove={draw}
        onLostPointerCapture={finish}
        className="block w-full max-w-120 cursor-crosshair touch-none rounded-panel outline -outline-offset-1 outline-faint select-none in-disabled:pointer-events-none"
      />
      <Button variant="ghost" size="sm" className="-ms-2.5 mt-1" disabled={!value} onClick={clear}>
        {translate('Очистить')}
      </Button>
    </div>
  )
}

/** What is on the paper already stays: the darker ink wins. */
function drawPicture(paper: CanvasRenderingContext2D, source: string) {
  const picture = new Image()
  picture.addEventListener('load', () => {
    paper.save()
    paper.resetTransform()
    paper.globalCompositeOperation = 'darken'
    paper.drawImage(picture, 0, 0, PAPER_WIDTH, PAPER_HEIGHT)
    paper.restore()
  })
  picture.src = source
}

function clearPaper(paper: CanvasRenderingContext2D) {
  paper.resetTransform()
  paper.fillStyle = '#ffffff'
  paper.fillRect(0, 0, PAPER_WIDTH, PAPER_HEIGHT)
}

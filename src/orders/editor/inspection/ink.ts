interface Point {
  x: number
  y: number
}

/** One movement of the pen, in the window's coordinates. */
export interface Stroke {
  paper: CanvasRenderingContext2D
  /** Where the pen is, and since when. */
  pen: Point
  time: number
  /** How far the ink has come. */
  inkEnd: Point
  width: number
}

type PenEvent = Pick<PointerEvent, 'clientX' | 'clientY' | 'timeStamp'>

/** In pixels: a slow pen leaves more ink than a fast one. */
const WIDEST = 2.75
const THINNEST = 1
const THINNER_PER_SPEED = 0.9

export function beginStroke(paper: CanvasRenderingContext2D, event: PenEvent): Stroke {
  const shown = paper.canvas.getBoundingClientRect()
  const scale = paper.canvas.width / shown.width
  paper.setTransform(scale, 0, 0, scale, -shown.left * scale, -shown.top * scale)
  paper.strokeStyle = '#111827'
  paper.lineCap = 'round'
  const pen = { x: event.clientX, y: event.clientY }
  return { paper, pen, time: event.timeStamp, inkEnd: pen, width: (WIDEST + THINNEST) / 2 }
}

/** The line runs through the middles between the pen's places, which rounds its corners off. */
export function continueStroke(stroke: Stroke, event: PenEvent) {
  const pen = { x: event.clientX, y: event.clientY }
  const speed = Math.hypot(pen.x - stroke.pen.x, pen.y - stroke.pen.y) / Math.max(1, event.timeStamp - stroke.time)
  const width = Math.max(THINNEST, WIDEST - speed * THINNER_PER_SPEED)
  stroke.width += (width - stroke.width) / 4
  drawTo(stroke, { x: (stroke.pen.x + pen.x) / 2, y: (stroke.pen.y + pen.y) / 2 })
  stroke.pen = pen
  stroke.time = event.timeStamp
}

/** A mere tap leaves a dot, for which the line still needs a length. */
export const endStroke = (stroke: Stroke) => drawTo(stroke, { x: stroke.pen.x + 0.01, y: stroke.pen.y })

function drawTo(stroke: Stroke, end: Point) {
  const { paper, pen, inkEnd, width } = stroke
  paper.lineWidth = width
  paper.beginPath()
  paper.moveTo(inkEnd.x, inkEnd.y)
  paper.quadraticCurveTo(pen.x, pen.y, end.x, end.y)
  paper.stroke()
  stroke.inkEnd = end
}

/*
 * Draws pen marks over a photo, in the order of the list, so later ones cover earlier ones. Each
 * mark goes by its tool to the painter for text, shapes or strokes, and all of them work in the
 * photo's pixels on a context that the caller has already moved and scaled. Strokes keep their
 * smoothed path between paintings, so a stroke that is still being drawn costs only its new
 * points.
 */
import { luminanceOf } from '#core/text/hexColor.ts'
import type { Point, Size } from '../photoPlace.ts'
import { isShape, type PenMark, type PenShape, type PenStroke, type PenText, STROKE_WIDTHS } from './penMarks.ts'
import { LINE_HEIGHT, penFont } from './penText.ts'

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
type Coarse = ImageBitmap | OffscreenCanvas

const MARKER_OPACITY = 0.42

/** Draws the marks over a photo that lies at the context's origin. `coarse`: the photo in a few large blocks. */
export function paintMarks(context: Context, photo: Size, marks: readonly PenMark[], coarse: Coarse): void {
  context.save()
  context.beginPath()
  context.rect(0, 0, photo.width, photo.height)
  context.clip()
  context.lineCap = 'round'
  context.lineJoin = 'round'
  for (const mark of marks) {
    // Opacity, smoothing, shadow and the turn of a text are set on the context and would otherwise
    // carry over to the next mark.
    context.save()
    if (mark.tool === 'text') paintText(context, mark)
    else if (isShape(mark)) paintShape(context, mark)
    else paintStroke(context, mark, photo, coarse)
    context.restore()
  }
  context.restore()
}

function paintStroke(context: Context, stroke: PenStroke, photo: Size, coarse: Coarse): void {
  const { tool, colour, points } = stroke
  const width = stroke.width * STROKE_WIDTHS[tool]
  if (tool === 'marker') context.globalAlpha = MARKER_OPACITY
  const paint = tool === 'blur' ? blocksOf(context, photo, coarse) : colour
  // A stroke must have at least one point.
  const last = points.at(-1)!
  // A single tap has no line to stroke, so it becomes a dot as wide as the line would be.
  if (points.length === 1) {
    context.fillStyle = paint
    context.beginPath()
    context.arc(last.x, last.y, width / 2, 0, 2 * Math.PI)
    context.fill()
    return
  }
  context.strokeStyle = paint
  context.lineWidth = width
  // A copy, since the line to the last point holds only for now: in the kept path it would stay as
  // a corner once the stroke goes on.
  const path = new Path2D(smoothPath(stroke))
  path.lineTo(last.x, last.y)
  context.stroke(path)
}

/** The coarse photo, stretched over the whole of it: whatever is painted with it shows blocks in place of figures. */
function blocksOf(context: Context, photo: Size, coarse: Coarse): CanvasPattern {
  const blocks = context.createPattern(coarse, 'no-repeat')!
  // A photo 4000 wide with a coarse one of 70 gives blocks about 57 pixels wide.
  blocks.setTransform(new DOMMatrix().scale(photo.width / coarse.width, photo.height / coarse.height))
  // Smoothing would blend the blocks into each other. `paintMarks` restores the setting after the
  // mark.
  context.imageSmoothingEnabled = false
  return blocks
}

/**
 * Keyed by the stroke object itself: points may only be added at its end, as those already in the
 * path aren't read again. `reached` is the index of the next point to add.
 */
const paths = new WeakMap<PenStroke, { readonly path: Path2D; reached: number }>()

/** Grows with the stroke: building it anew for each point would make long strokes slow. */
function smoothPath(stroke: PenStroke): Path2D {
  const { points } = stroke
  let known = paths.get(stroke)
  if (!known) {
    known = { path: new Path2D(), reached: 1 }
    known.path.moveTo(points[0]!.x, points[0]!.y)
    paths.set(stroke, known)
  }
  for (; known.reached < points.length; known.reached++) {
    const [before, point] = [points[known.reached - 1]!, points[known.reached]!]
    // Curves run from middle to middle with the points as their controls, which rounds the
    // corners. For points at 0, 10 and 20 the path goes straight to 5, then bends by 10 to 15;
    // `paintStroke` adds the rest to 20.
    const middle = { x: (before.x + point.x) / 2, y: (before.y + point.y) / 2 }
    if (known.reached === 1) known.path.lineTo(middle.x, middle.y)
    else known.path.quadraticCurveTo(before.x, before.y, middle.x, middle.y)
  }
  return known.path
}

function paintShape(context: Context, { tool, colour, width, start, end }: PenShape): void {
  context.strokeStyle = colour
  context.lineWidth = width
  context.beginPath()
  if (tool === 'circle') {
    const radius = { x: Math.abs(end.x - start.x) / 2, y: Math.abs(end.y - start.y) / 2 }
    context.ellipse((start.x + end.x) / 2, (start.y + end.y) / 2, radius.x, radius.y, 0, 0, 2 * Math.PI)
  } else {
    const points = arrowPoints(start, end, width)
    if (points.length === 0) return
    const [left, right] = points as [Point, Point]
    // Two lines: the shaft from start to end, then the head in one go from left over the tip to
    // right, so the tip is joined properly.
    for (const [index, { x, y }] of [start, end, left, end, right].entries()) {
      if (index === 0 || index === 2) context.moveTo(x, y)
      else context.lineTo(x, y)
    }
  }
  context.stroke()
}

/** The two ends of an arrow's head; none where it is too short for one. */
function arrowPoints(start: Point, end: Point, width: number): readonly Point[] {
  const length = Math.hypot(end.x - start.x, end.y - start.y)
  if (length < 0.5) return []
  // At a width of 10, an arrow of 200 gets a head of 42; one of 50 gets 30, so the head never
  // outgrows the shaft.
  const head = Math.min(Math.max(width * 4.2, 0.16 * length), 0.6 * length)
  const angle = Math.atan2(end.y - start.y, end.x - start.x)
  // Half a radian, about 29 degrees, to each side of the shaft.
  return [0.5, -0.5].map((side) => ({
    x: end.x - head * Math.cos(angle + side),
    y: end.y - head * Math.sin(angle + side),
  }))
}

function paintText(context: Context, { lines, colour, fontSize, position, scale, turn }: PenText): void {
  // The order matters: the text turns and grows about its own position, which becomes the origin
  // that the lines are centred on.
  context.translate(position.x, position.y)
  context.rotate(turn)
  context.scale(scale, scale)
  context.font = penFont(fontSize)
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillStyle = colour
  context.shadowColor = isLight(colour) ? 'rgb(0 0 0 / 80%)' : 'rgb(255 255 255 / 80%)'
  // Shadows don't follow the context's scale by themselves.
  const { a, b } = context.getTransform()
  // The length of (a, b) is the whole scale, zoom and text together, whatever the turn.
  context.shadowBlur = fontSize * 0.14 * Math.hypot(a, b)
  const height = fontSize * LINE_HEIGHT
  // Centres the block of lines on the position: two lines lie at −0.5 and 0.5 of a line's height,
  // three at −1, 0 and 1.
  for (const [index, line] of lines.entries()) context.fillText(line, 0, (index - (lines.length - 1) / 2) * height)
}

/** Whether black is read better on it than white. `colour` is "#rrggbb". */
export const isLight = (colour: string): boolean => luminanceOf(colour) > 0.5

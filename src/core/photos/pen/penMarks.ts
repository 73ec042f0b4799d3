import { distance, type PhotoPart, type Point, type Size } from '../photoPlace.ts'

/** Of the photo while it is drawn on, and when it is sent. */
export const PEN_LONG_SIDE = 2400

/** In the order of the tool bar. */
export const penTools = ['pen', 'marker', 'circle', 'arrow', 'blur'] as const
export type PenTool = (typeof penTools)[number]
type ShapeTool = 'circle' | 'arrow'

/** All places and lengths are pixels of the photo; a view of it that moves leaves the marks alone. */
export interface PenStroke {
  readonly tool: Exclude<PenTool, ShapeTool>
  readonly colour: string
  readonly width: number
  /** At least one. It grows while the finger moves. */
  readonly points: Point[]
  /** How far the finger has gone. */
  length: number
}

export interface PenShape {
  readonly tool: ShapeTool
  readonly colour: string
  readonly width: number
  readonly start: Point
  readonly end: Point
}

export interface PenText {
  readonly tool: 'text'
  /** As typed, for whoever edits it again. */
  readonly text: string
  readonly lines: readonly string[]
  /** Of the lines, before `scale`. */
  readonly size: Size
  readonly colour: string
  readonly fontSize: number
  /** Its middle. */
  readonly position: Point
  readonly scale: number
  /** To the right, in radians. */
  readonly turn: number
}

export type PenMark = PenStroke | PenShape | PenText

export const isShape = (mark: PenMark): mark is PenShape => mark.tool === 'circle' || mark.tool === 'arrow'

export const markLength = (mark: PenStroke | PenShape): number =>
  isShape(mark) ? distance(mark.start, mark.end) : mark.length

export function addPoint(stroke: PenStroke, point: Point): void {
  const last = stroke.points.at(-1)!
  const way = distance(last, point)
  if (way === 0) return
  stroke.length += way
  stroke.points.push(point)
}

export const STROKE_WIDTHS = { pen: 1, marker: 2.6, blur: 4 } as const

function boxAround(points: readonly Point[], more: number): PhotoPart {
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)]
  const least = (values: number[]) => values.reduce((a, b) => Math.min(a, b)) - more
  const most = (values: number[]) => values.reduce((a, b) => Math.max(a, b)) + more
  return { left: least(xs), top: least(ys), right: most(xs), bottom: most(ys) }
}

/** Whether any of a stroke lies on the photo, and not only beside it. */
export function touchesPhoto({ points, width }: PenStroke, photo: Size): boolean {
  const { left, top, right, bottom } = boxAround(points, 0.5 + width)
  return right > 0 && bottom > 0 && left < photo.width && top < photo.height
}

/** Whether a text lies under a point, or within `slack` of it. */
export function hitsText({ position, turn, size, scale }: PenText, { x, y }: Point, slack: number): boolean {
  const [dx, dy] = [x - position.x, y - position.y]
  const across = dx * Math.cos(turn) + dy * Math.sin(turn)
  const down = dy * Math.cos(turn) - dx * Math.sin(turn)
  return Math.abs(across) <= (size.width * scale) / 2 + slack && Math.abs(down) <= (size.height * scale) / 2 + slack
}

export const withinPhoto = ({ x, y }: Point, { width, height }: Size): Point => ({
  x: Math.min(width, Math.max(0, x)),
  y: Math.min(height, Math.max(0, y)),
})

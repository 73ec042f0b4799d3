import { distance } from '#core/photos/photoPlace.ts'
import type { Corners, Point } from '#platform/ocr/TextReader.ts'

// Measures of slanted text. Along is the way in which it is read, down is across it.

export const add = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y })
export const subtract = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y })
export const times = (a: Point, factor: number): Point => ({ x: a.x * factor, y: a.y * factor })
export const dot = (a: Point, b: Point): number => a.x * b.x + a.y * b.y
export const lengthOf = ({ x, y }: Point): number => Math.hypot(x, y)
/** Of a direction from left to right: down the page. */
export const downFrom = ({ x, y }: Point): Point => ({ x: -y, y: x })
export const angleOf = ({ x, y }: Point): number => Math.atan2(y, x)
export const unit = (a: Point): Point => (lengthOf(a) === 0 ? { x: 1, y: 0 } : times(a, 1 / lengthOf(a)))

const between = (a: Point, b: Point): Point => times(add(a, b), 0.5)

export const centreOf = ([a, b, c, d]: Corners): Point => times(add(add(a, b), add(c, d)), 0.25)
export const leftOf = ([a, , , d]: Corners): Point => between(a, d)
export const rightOf = ([, b, c]: Corners): Point => between(b, c)
export const widthOf = ([a, b, c, d]: Corners): number => (distance(b, a) + distance(c, d)) / 2
export const heightOf = ([a, b, c, d]: Corners): number => (distance(d, a) + distance(c, b)) / 2
export const directionOf = ([a, b, c, d]: Corners): Point => unit(add(subtract(b, a), subtract(c, d)))

/** Of an even number the upper one of the two in the middle. */
export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0

/** The straight line nearest to all points. */
export function fitLine(points: readonly (readonly [x: number, y: number])[]): { slope: number; intercept: number } {
  const count = points.length
  const sum = (of: (x: number, y: number) => number) => points.reduce((total, [x, y]) => total + of(x, y), 0)
  const [xs, ys, xx, xy] = [sum((x) => x), sum((_x, y) => y), sum((x) => x * x), sum((x, y) => x * y)]
  const spread = count * xx - xs * xs
  if (Math.abs(spread) < 1e-9) return { slope: 0, intercept: count ? ys / count : 0 }
  const slope = (count * xy - xs * ys) / spread
  return { slope, intercept: (ys - slope * xs) / count }
}

import { distance } from '#core/photos/photoPlace.ts'
import type { Corners, Point, ReadLine } from '#platform/ocr/TextReader.ts'
import {
  add,
  angleOf,
  centreOf,
  directionOf,
  dot,
  downFrom,
  fitLine,
  heightOf,
  leftOf,
  median,
  rightOf,
  subtract,
  times,
  unit,
  widthOf,
} from './quads.ts'
import { findGrandTotal, type RegisterHeading } from './registerHeading.ts'

/** The row of the grand total, as a ruler for the columns in it. */
interface TotalRow {
  readonly height: number
  /** Along the row. */
  readonly direction: Point
  /** Where the first column's middle lies on the row. */
  readonly origin: Point
  /** From the first column's middle to the last one's, in pixels. */
  readonly scale: number
  /** Only a guess from the size of the words "grand total": it can't tell the columns apart. */
  readonly isGuess: boolean
}

/** Where things lie between the first column's middle (0) and the last one's (1). */
const LABEL = 0.035
const LABEL_WIDTH = 0.114
const RATE = 0.782
export const ROW_START = -0.021
export const ROW_END = 1.05

const FORM_ID = /^\W*BV\s*[0-9a-zA-Z]{3,}/
const NUMBER = /^\d{2,5}$/
const LARGEST_TILT = (8 * Math.PI) / 180

interface Ruler {
  readonly scale: number
  /** A point whose place between the columns is known. */
  readonly at: Point
  readonly place: number
  readonly isGuess?: boolean
}

export function findTotalRow(lines: readonly ReadLine[], heading: RegisterHeading | undefined): TotalRow | undefined {
  const label = findGrandTotal(lines, heading)
  const height = label ? heightOf(label) : 0
  if (!label || height <= 0) return undefined
  const footer = footerBelow(lines, label, height, directionNear(lines, label, height))
  const { direction } = footer
  const guess = heading?.scale ?? widthOf(label) / LABEL_WIDTH
  const { scale, at, place, isGuess = false } = rulerFor({ lines, label, height, heading, footer, guess })
  const centre = centreOf(label)
  const base = add(centre, times(direction, dot(subtract(at, centre), direction)))
  return { height, direction, origin: subtract(base, times(direction, scale * place)), scale, isGuess }
}

/** Long lines nearby follow the paper better than two words do. */
function directionNear(lines: readonly ReadLine[], label: Corners, height: number): Point {
  const direction = directionOf(label)
  const centre = centreOf(label)
  const down = downFrom(direction)
  const near = lines
    .map(({ corners }) => ({ corners, off: Math.abs(dot(subtract(centreOf(corners), centre), down)) }))
    .filter(({ corners, off }) => {
      const isLong = widthOf(corners) >= 8 * heightOf(corners)
      return isLong && distance(centreOf(corners), centre) < 40 * height && off < 10 * height
    })
    .sort((a, b) => a.off - b.off)
    .slice(0, 5)
  if (near.length === 0) return direction
  const angle = median(near.map(({ corners }) => angleOf(directionOf(corners))))
  return { x: Math.cos(angle), y: Math.sin(angle) }
}

interface Footer {
  readonly direction: Point
  /** Missing when the print below the table doesn't reach from one edge to the other. */
  readonly edges?: { readonly left: Point; readonly right: Point; readonly scale: number }
  readonly hasFormId: boolean
}

/** What is printed below the table is as wide as the table itself. */
function footerBelow(lines: readonly ReadLine[], label: Corners, height: number, direction: Point): Footer {
  const down = downFrom(direction)
  const below = lines.filter(({ text, corners }) => {
    const depth = dot(subtract(centreOf(corners), centreOf(label)), down)
    return depth > 0.8 * height && depth < 7 * height && /[A-Za-z]/.test(text)
  })
  const formIds = below.filter(({ text }) => FORM_ID.test(text.trim()))
  const hasFormId = formIds.length > 0
  if (below.length < 2) return { direction, hasFormId }
  const start = leftOf(label)
  const along = (point: Point) => dot(subtract(point, start), direction)
  const first = below.reduce((best, line) => (along(leftOf(line.corners)) < along(leftOf(best.corners)) ? line : best))
  const last = (hasFormId ? formIds : below).reduce((best, line) =>
    along(rightOf(line.corners)) > along(rightOf(best.corners)) ? line : best,
  )
  const [left, right] = [leftOf(first.corners), rightOf(last.corners)]
  let turned = direction
  if (hasFormId && first !== last && distance(left, right) > 20 * height) {
    const straight = unit(subtract(right, left))
    const off = Math.abs(angleOf(straight) - angleOf(direction))
    if (Math.min(off, 2 * Math.PI - off) < LARGEST_TILT) turned = straight
  }
  const isWhole = dot(subtract(left, start), turned) < 0
  const scale = dot(subtract(right, left), turned) / (ROW_END - ROW_START)
  return { direction: turned, hasFormId, ...(isWhole && { edges: { left, right, scale } }) }
}

interface Known {
  readonly lines: readonly ReadLine[]
  readonly label: Corners
  readonly height: number
  readonly heading: RegisterHeading | undefined
  readonly footer: Footer
  readonly guess: number
}

/** The surest of all that can tell how wide the table is. */
function rulerFor(known: Known): Ruler {
  const { label, heading, guess, footer } = known
  const { edges, hasFormId } = footer
  const ratio = edges ? edges.scale / guess : 0
  const isLikely = ratio > 0.55 && ratio < 2.6
  if (edges && hasFormId && isLikely) return { scale: edges.scale, at: edges.right, place: ROW_END }
  const column = heading && rateColumnBelow(heading, known)
  if (column) return column
  if (edges && isLikely && (!heading || Math.abs(ratio - 1) < 0.25)) {
    return { scale: edges.scale, at: edges.left, place: ROW_START }
  }
  const fromLabel = { scale: guess, at: leftOf(label), place: LABEL }
  if (heading) return fromLabel
  return numberColumnAbove(known) ?? { ...fromLabel, isGuess: true }
}

const numbersIn = (lines: readonly ReadLine[]): Point[] =>
  lines.flatMap(({ words }) => words.filter(({ text }) => NUMBER.test(text)).map(({ corners }) => centreOf(corners)))

/** Follows the printed rates from their heading down to the total: that column stays straight on a bent page. */
function rateColumnBelow(heading: RegisterHeading, { lines, label, height, footer }: Known): Ruler | undefined {
  const { direction: row } = footer
  const centre = centreOf(label)
  const down = downFrom(heading.direction)
  const top = add(heading.origin, times(heading.direction, heading.scale * RATE))
  const depthOf = (point: Point) => dot(subtract(point, top), down)
  const alongOf = (point: Point) => dot(subtract(point, top), heading.direction)
  const totalDepth = depthOf(centre)
  const chain = [top]
  for (const point of numbersIn(lines).sort((a, b) => depthOf(a) - depthOf(b))) {
    const depth = depthOf(point)
    if (depth <= 0 || depth > totalDepth + 2 * height) continue
    const line = fitLine(chain.slice(-4).map((one) => [depthOf(one), alongOf(one)]))
    const expected = chain.length < 3 ? alongOf(chain.at(-1)!) : line.slope * depth + line.intercept
    if (Math.abs(alongOf(point) - expected) <= 0.045 * heading.scale) chain.push(point)
  }
  if (chain.length < 4 || depthOf(chain.at(-1)!) / Math.max(1, totalDepth) <= 0.35) return undefined

  const line = fitLine(chain.slice(1).map((one) => [depthOf(one), alongOf(one)]))
  const pointAt = (depth: number) =>
    add(add(top, times(down, depth)), times(heading.direction, line.slope * depth + line.intercept))
  // Where that column crosses the total's row.
  let depth = totalDepth
  let crossing = pointAt(depth)
  for (let step = 0; step < 3; step++) {
    crossing = pointAt(depth)
    const onRow = add(centre, times(row, dot(subtract(crossing, centre), row)))
    depth += dot(subtract(onRow, crossing), down)
  }
  return { scale: dot(subtract(crossing, leftOf(label)), row) / (RATE - LABEL), at: crossing, place: RATE }
}

/** Without headings: the fullest column of numbers above the total is that of the rates, if its place fits. */
function numberColumnAbove({ lines, label, height, guess, footer: { direction } }: Known): Ruler | undefined {
  const centre = centreOf(label)
  const along = (point: Point) => dot(subtract(point, centre), direction)
  const numbers = numbersIn(lines).filter(({ y }) => y < centre.y - 2 * height)
  let column: readonly Point[] = []
  for (const point of numbers) {
    const beside = numbers.filter((other) => Math.abs(along(other) - along(point)) < 1.2 * height)
    if (beside.length >= 4 && beside.length > column.length) column = beside
  }
  if (column.length === 0) return undefined
  const start = along(leftOf(label))
  const fit = (median(column.map(along)) - start) / (RATE - LABEL) / guess
  if (fit <= 0.7 || fit >= 1.4) return undefined
  const down = downFrom(direction)
  const { intercept } = fitLine(column.map((point) => [dot(subtract(point, centre), down), along(point)]))
  return { scale: (intercept - start) / (RATE - LABEL), at: add(centre, times(direction, intercept)), place: RATE }
}

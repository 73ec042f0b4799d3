/*
 * Finds the same fields as fieldBoxes, but with upright boxes measured against the extent of all
 * text read. Labels for date and shop are sought in the upper part, the grand total in the lower
 * half, and each box is stretched from its label. Tilt matters only for the total's cells, where
 * the column headings are carried down to the row. Everything stays in pixels until the end, when
 * boxes become shares of the photo and tiny ones are dropped.
 */
import type { Corners, ReadLine } from '#platform/ocr/TextReader.ts'
import { boxAround, type FieldBoxes, largeEnough, type PhotoSize } from './photoBoxes.ts'
import { median } from './quads.ts'

interface Box {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

interface Line {
  readonly text: string
  readonly box: Box
  /** Of its upper edge. undefined: it doesn't run from left to right. */
  readonly angle: number | undefined
}

/**
 * Compared with a line's whole text: headings that were read together as one line give no cells.
 */
const COLUMNS: readonly string[] = ['opening', 'receipt', 'total', 'sale', 'rate', 'amount', 'closing']
/**
 * In radians, about 20 degrees.
 */
const STEEPEST = 0.35

/** The earlier reader of `fieldBoxes`, by upright boxes: for a page that lies nearly straight. */
export function lineBoxes(read: readonly ReadLine[], size: PhotoSize): FieldBoxes {
  if (read.length === 0 || size.width <= 0 || size.height <= 0) return {}
  const lines = read.map(({ text, corners }): Line => ({ text, box: around(corners), angle: angleOf(corners) }))
  const page = around(read.flatMap(({ corners }) => corners))
  const depthOf = ({ box }: Line) => (middleY(box) - page.top) / (page.bottom - page.top)
  // Topmost first: date and shop take the first match, the grand total takes the last.
  const matching = (pattern: RegExp, isThere: (line: Line) => boolean) =>
    lines
      .filter((line) => pattern.test(line.text.toUpperCase()) && isThere(line))
      .map(({ box }) => box)
      .sort((a, b) => a.top - b.top)
  const isUpper = (line: Line) => depthOf(line) < 0.35
  const boxes: Record<string, Box> = {}

  const [date] = matching(/\bDATE\b/, isUpper)
  // On a page 1000 wide a label of 100 gets max(160, 250) = 250 beyond its right edge.
  if (date) boxes.B2 = fieldAfter(date, Math.max(1.6 * widthOf(date), 0.25 * widthOf(page)), page)
  const [shop] = matching(/SHOP\s*NAME|SHOP\s*:/, isUpper)
  if (shop) {
    const field = fieldAfter(shop, Math.max(2.5 * widthOf(shop), 0.35 * widthOf(page)), page)
    const height = heightOf(shop)
    // Only a date in the same row and to the right cuts the shop's field short, so that the two
    // don't overlap.
    const isBeside = date && Math.abs(middleY(date) - middleY(shop)) < 1.5 * height && shop.right < date.left
    boxes.B1 = isBeside ? { ...field, right: Math.min(field.right, date.left - 0.3 * height) } : field
  }
  const total = matching(/GRAND\s*TOTAL/, (line) => depthOf(line) > 0.5).at(-1)
  if (total) {
    const height = heightOf(total)
    boxes['B4:row'] = {
      left: Math.min(total.left, page.left) - 0.3 * height,
      top: total.top - 0.5 * height,
      right: page.right + 0.3 * height,
      bottom: total.bottom + 0.5 * height,
    }
    // Must come before B4 is chosen, as it may bring B4:amount. Without that cell B4 is the whole
    // row.
    Object.assign(boxes, cellsOf(total, lines, isUpper))
    boxes.B4 = boxes['B4:amount'] ?? boxes['B4:row']
  }
  return largeEnough(
    Object.fromEntries(
      Object.entries(boxes).map(([mark, { left, top, right, bottom }]) => {
        const corners = [
          { x: left, y: top },
          { x: right, y: bottom },
        ]
        return [mark, boxAround(corners, size)]
      }),
    ),
  )
}

/** Each column of the total's row, below its heading. */
function cellsOf(total: Box, lines: readonly Line[], isUpper: (line: Line) => boolean): Record<string, Box> {
  // Short words give a shaky angle, so only long lines count. If there are none, the median is 0
  // and the row is taken as level.
  const angles = lines
    .filter(({ box }) => widthOf(box) >= 4 * heightOf(box))
    .flatMap(({ angle }) => (angle !== undefined && Math.abs(angle) < STEEPEST ? [angle] : []))
  const slope = Math.tan(median(angles))
  const rowY = (x: number) => middleY(total) + (x - middleX(total)) * slope
  const height = heightOf(total)
  const headings = lines
    .filter((line) => COLUMNS.includes(line.text.trim().toLowerCase()) && isUpper(line))
    .map(({ text, box }) => {
      const x = middleX(box)
      // Columns stand square to the row, so they drift sideways on the way down: at a slope of
      // 0.05 and 800 lower, the column is 40 further left.
      return { word: text.trim().toLowerCase(), half: widthOf(box) / 2, at: x - (rowY(x) - middleY(box)) * slope }
    })
    .sort((a, b) => a.at - b.at)
  return Object.fromEntries(
    headings.map(({ word, half, at }, index) => {
      // Cells meet halfway between neighbours: middles at 500, 600 and 720 give the second one 550
      // to 660. If a heading wasn't read, its neighbours' cells share the gap.
      const [before, after] = [headings[index - 1], headings[index + 1]]
      const left = before ? (before.at + at) / 2 : at - half - 4
      const right = after ? (at + after.at) / 2 : at + half + 4
      return [`B4:${word}`, { left, right, top: rowY(at) - 1.5 * height, bottom: rowY(at) + 0.6 * height }]
    }),
  )
}

/**
 * The reach counts from the label's right edge and ends where the page's text ends. More room is
 * left above than below.
 */
function fieldAfter(label: Box, reach: number, page: Box): Box {
  const height = heightOf(label)
  return {
    left: label.left - 0.3 * height,
    top: label.top - 0.7 * height,
    right: Math.min(page.right, label.right + reach),
    bottom: label.bottom + 0.35 * height,
  }
}

/**
 * Needs at least one point, otherwise the edges are infinite.
 */
function around(points: readonly { readonly x: number; readonly y: number }[]): Box {
  const xs = points.map(({ x }) => x)
  const ys = points.map(({ y }) => y)
  return { left: Math.min(...xs), top: Math.min(...ys), right: Math.max(...xs), bottom: Math.max(...ys) }
}

/**
 * Lines without an angle still keep their box and can serve as labels.
 */
function angleOf([a, b]: Corners): number | undefined {
  return b.x > a.x ? Math.atan2(b.y - a.y, b.x - a.x) : undefined
}

const widthOf = ({ left, right }: Box) => right - left
const heightOf = ({ top, bottom }: Box) => bottom - top
const middleX = ({ left, right }: Box) => (left + right) / 2
const middleY = ({ top, bottom }: Box) => (top + bottom) / 2

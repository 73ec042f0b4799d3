/*
 * Turns the lines read on a page into boxes for the shop, the date and the grand total. The row of
 * headings, if found, gives the direction and scale for finding labels and measuring fields;
 * without it the text's height and the label's width serve. Fields are slanted quads in pixels
 * until boxAround makes them upright shares of the photo. The date's label has to be found before
 * the shop's field is built, because it limits that field.
 */
import type { PhotoRegion } from '#data/papers/precheck/TrayServerJawab.ts'
import type { Corners, Point, ReadLine } from '#platform/ocr/TextReader.ts'
import { boxAround, type FieldBoxes, largeEnough, type PhotoSize } from './photoBoxes.ts'
import {
  add,
  centreOf,
  directionOf,
  dot,
  downFrom,
  heightOf,
  leftOf,
  rightOf,
  subtract,
  times,
  widthOf,
} from './quads.ts'
import { findHeading, type RegisterHeading } from './registerHeading.ts'
import { findTotalRow, ROW_END, ROW_START } from './totalRow.ts'

/** Between the middles of the rate and the closing column. */
const AMOUNT = [0.8335, 0.9425] as const

/**
 * Where the shop's name, the date and the grand total stand on a photographed page of the register, also when it lies
 * askew. What isn't certain is left out: a wrong box is worse than none.
 */
export function fieldBoxes(lines: readonly ReadLine[], size: PhotoSize): FieldBoxes {
  if (lines.length === 0 || size.width <= 0 || size.height <= 0) return {}
  const heading = findHeading(lines)
  const boxes: Record<string, PhotoRegion> = {}
  const date = labelOf(lines, /\bDATE\b/, heading)
  const shop = labelOf(lines, /^\W*SHOP\b/, heading)
  if (date) boxes.B2 = boxAround(dateField(date, heading), size)
  if (shop) boxes.B1 = boxAround(shopField(shop, date, heading), size)
  const row = findTotalRow(lines, heading)
  // Also drops a negative scale. With a height of 20 the scale must exceed 160.
  if (row && row.scale > 8 * row.height) {
    const { origin, direction, scale, height } = row
    const down = downFrom(direction)
    // Places are shares of the scale, depths are label heights from the row's middle line: at a
    // height of 20 the band reaches from 38 above to 54 below.
    const band = (from: number, to: number) => {
      const corner = (place: number, depth: number) =>
        add(add(origin, times(direction, scale * place)), times(down, depth * height))
      return boxAround([corner(from, -1.9), corner(to, -1.9), corner(to, 2.7), corner(from, 2.7)], size)
    }
    boxes['B4:row'] = band(ROW_START, ROW_END)
    // A guess can't tell columns apart, so B4 is then the whole row and B4:amount is left out.
    // Otherwise, at a scale of 1000, the cell runs from 833.5 to 942.5 past the origin.
    boxes.B4 = row.isGuess ? boxes['B4:row'] : band(...AMOUNT)
    if (!row.isGuess) boxes['B4:amount'] = boxes.B4
  }
  return largeEnough(boxes)
}

/** The topmost such word above the table. */
function labelOf(lines: readonly ReadLine[], pattern: RegExp, heading: RegisterHeading | undefined) {
  // The extent of the text, not of the photo: print from 100 to 1100 puts the border at 450.
  const heights = lines.flatMap(({ corners }) => corners.map(({ y }) => y))
  const [top, bottom] = [Math.min(...heights), Math.max(...heights)]
  const isAbove = (point: Point) => {
    if (!heading) return point.y < top + 0.35 * (bottom - top)
    // In row heights across the heading, negative above it, so the limits tilt with the page.
    const depth = dot(subtract(point, heading.origin), downFrom(heading.direction)) / heading.rowHeight
    return depth > -12 && depth < 0.5
  }
  return lines
    .filter(({ text, corners }) => pattern.test(text.toUpperCase()) && isAbove(centreOf(corners)))
    .map(({ corners }) => corners)
    .sort((a, b) => centreOf(a).y - centreOf(b).y)[0]
}

function dateField(label: Corners, heading: RegisterHeading | undefined): Corners {
  const { start, direction, height } = startOf(label, heading)
  if (!heading) return field(start, add(rightOf(label), times(direction, 1.25 * widthOf(label))), direction, height)
  // Reaches just past the last column's middle, but at least over the label itself.
  const reach = alongFrom(start, direction, pointOn(heading, 1.05))
  return field(start, add(start, times(direction, Math.max(reach, 1.3 * widthOf(label)))), direction, height)
}

function shopField(label: Corners, date: Corners | undefined, heading: RegisterHeading | undefined): Corners {
  const { start, direction, height } = startOf(label, heading)
  const limits: number[] = []
  if (heading) limits.push(alongFrom(start, direction, pointOn(heading, 0.455)))
  const gap = date ? alongFrom(start, direction, leftOf(date)) : 0
  // A date that starts behind the shop's label or hardly after it sets no limit.
  if (gap > 2 * height) limits.push(gap - 0.6 * height)
  // The nearer limit wins: with 500 from the heading, a date 400 away and a height of 20 it is
  // min(500, 388) = 388.
  const length = Math.max(limits.length ? Math.min(...limits) : 1.6 * widthOf(label), 3 * height)
  return field(start, add(start, times(direction, length)), direction, height)
}

function startOf(label: Corners, heading: RegisterHeading | undefined) {
  const direction = heading?.direction ?? directionOf(label)
  const height = heightOf(label)
  return { start: subtract(leftOf(label), times(direction, 0.3 * height)), direction, height }
}

const pointOn = ({ origin, direction, scale }: RegisterHeading, place: number): Point =>
  add(origin, times(direction, scale * place))

/**
 * Signed, so negative for a point behind the start. The direction must be one long.
 */
const alongFrom = (start: Point, direction: Point, point: Point): number => dot(subtract(point, start), direction)

/** From a label to its field's end, with room for what was written above the line. */
function field(start: Point, end: Point, direction: Point, height: number): Corners {
  const down = downFrom(direction)
  const [up, low] = [times(down, -1.2 * height), times(down, 0.85 * height)]
  return [add(start, up), add(end, up), add(end, low), add(start, low)]
}

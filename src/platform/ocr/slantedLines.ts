import type { Corners, ReadLine, ReadWord } from './TextReader.ts'

interface UprightBox {
  readonly x0: number
  readonly y0: number
  readonly x1: number
  readonly y1: number
}

/** As the engine gives a line: upright boxes, and the line on which its letters stand. */
interface FoundLine {
  readonly baseline: UprightBox
  readonly bbox: UprightBox
  readonly words: readonly { readonly text: string; readonly bbox: UprightBox }[]
}

/** In heights of the text. Between words there is less than half of one. */
const WIDE_GAP = 1.5
/** A shorter line tells nothing about the page's angle. */
const LONG = 4

/** Turns upright boxes back into the slanted text that they hold, and splits rows into fields. */
export function slantedLines(found: readonly FoundLine[]): readonly ReadLine[] {
  const angles = found.filter(isLong).map(angleOf)
  const pageAngle = angles.toSorted((a, b) => a - b)[Math.floor(angles.length / 2)] ?? 0
  const lines = found.flatMap((line) => fieldsOf(line, isLong(line) ? angleOf(line) : pageAngle))
  return inReadingOrder(lines, pageAngle)
}

const isLong = ({ bbox }: FoundLine) => bbox.x1 - bbox.x0 >= LONG * (bbox.y1 - bbox.y0)
const angleOf = ({ baseline }: FoundLine) => Math.atan2(baseline.y1 - baseline.y0, baseline.x1 - baseline.x0)

function fieldsOf({ words }: FoundLine, angle: number): ReadLine[] {
  const read = words
    .filter(({ text }) => text.trim())
    .map(({ text, bbox }): ReadWord => ({ text, corners: slanted(bbox, angle) }))
    .sort((a, b) => a.corners[0].x - b.corners[0].x)
  const fields: ReadWord[][] = []
  for (const word of read) {
    const field = fields.at(-1)
    const before = field?.at(-1)
    if (before && gapBetween(before, word) < WIDE_GAP * Math.max(heightOf(before), heightOf(word))) field!.push(word)
    else fields.push([word])
  }
  return fields.map((field) => {
    const [first, last] = [field[0]!, field.at(-1)!]
    const corners: Corners = [first.corners[0], last.corners[1], last.corners[2], first.corners[3]]
    return { text: field.map(({ text }) => text).join(' '), corners, words: field }
  })
}

/** The text inside an upright box, about the box's centre. */
function slanted({ x0, y0, x1, y1 }: UprightBox, angle: number): Corners {
  const [wide, high] = [x1 - x0, y1 - y0]
  const [cos, sin, cosOfTwo] = [Math.cos(angle), Math.sin(angle), Math.cos(2 * angle)]
  const width = Math.max(1, (wide * cos - high * Math.abs(sin)) / cosOfTwo)
  const height = Math.max(1, (high * cos - wide * Math.abs(sin)) / cosOfTwo)
  const corner = (along: number, down: number) => ({
    x: (x0 + x1) / 2 + (along * width * cos - down * height * sin) / 2,
    y: (y0 + y1) / 2 + (along * width * sin + down * height * cos) / 2,
  })
  return [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)]
}

const gapBetween = (a: ReadWord, b: ReadWord) => b.corners[0].x - a.corners[1].x
const heightOf = ({ corners: [a, , , d] }: ReadWord) => Math.hypot(d.x - a.x, d.y - a.y)

/** Row by row: what lies on one level belongs together, however the page is turned. */
function inReadingOrder(lines: readonly ReadLine[], angle: number): readonly ReadLine[] {
  const placed = lines.map((line) => {
    const [a, , c] = line.corners
    const [x, y] = [(a.x + c.x) / 2, (a.y + c.y) / 2]
    const place = { across: x * Math.cos(angle) + y * Math.sin(angle), down: y * Math.cos(angle) - x * Math.sin(angle) }
    return { line, ...place }
  })
  placed.sort((a, b) => a.down - b.down)
  const rows: (typeof placed)[] = []
  for (const one of placed) {
    const row = rows.at(-1)
    if (row && one.down - row[0]!.down < heightOf(one.line) / 2) row.push(one)
    else rows.push([one])
  }
  return rows.flatMap((row) => row.sort((a, b) => a.across - b.across).map(({ line }) => line))
}

import { distance } from '#core/photos/photoPlace.ts'
import type { Corners, Point, ReadLine, ReadWord } from '#platform/ocr/TextReader.ts'
import { add, centreOf, dot, downFrom, fitLine, heightOf, lengthOf, median, subtract, times, unit } from './quads.ts'

/** The row of headings, as a ruler for the table's columns. */
export interface RegisterHeading {
  /** Where the first column's middle lies. */
  readonly origin: Point
  /** Along the row, one long. */
  readonly direction: Point
  /** From the first column's middle to the last one's, in pixels. */
  readonly scale: number
  readonly rowHeight: number
}

/** Where the columns' middles lie, from the first (0) to the last (1). */
const COLUMNS: readonly (readonly [word: string, place: number])[] = [
  ['s.n', 0],
  ['opening', 0.439],
  ['receipt', 0.535],
  ['total', 0.624],
  ['sale', 0.702],
  ['rate', 0.782],
  ['amount', 0.885],
  ['closing', 1],
]
const HEADINGS = new Set([...COLUMNS.map(([word]) => word), 'brand', 'name'])

function headingWord(text: string): string {
  const letters = text
    .toLowerCase()
    .replace(/[^a-z.]/g, '')
    .replace(/^\.+|\.+$/g, '')
  return letters === 'sn' ? 's.n' : letters
}

const isForeign = ({ text }: ReadWord) => !HEADINGS.has(headingWord(text)) && /[A-Za-z]{2,}/.test(text)

const isTitle = (text: string) => /RECEIPT|LIQUOR|REGISTER/.test(text) && !/OPENING|CLOSING|AMOUNT/.test(text)

interface Column {
  readonly place: number
  readonly words: readonly Corners[]
}

interface Match {
  readonly words: readonly (readonly [place: number, word: Corners])[]
  /** How far all of them lie from where they should. */
  readonly off: number
}

/** Finds the headings even where some were misread: three that lie as they should are enough. */
export function findHeading(lines: readonly ReadLine[]): RegisterHeading | undefined {
  const words = lines
    .filter((line) => !isTitle(line.text.toUpperCase()) && line.words.filter(isForeign).length < 3)
    .flatMap((line) => line.words)
  const columns = COLUMNS.map(([heading, place]): Column => {
    const found = words.filter(({ text }) => headingWord(text) === heading)
    return { place, words: found.map(({ corners }) => corners) }
  }).filter((column) => column.words.length > 0)

  let best: Match | undefined
  for (const [index, first] of columns.entries()) {
    for (const second of columns.slice(index + 1)) {
      for (const a of first.words) {
        for (const b of second.words) {
          const match = matchAlong(columns, [first.place, a], [second.place, b])
          if (!match || match.words.length < 3) continue
          const more = match.words.length - (best?.words.length ?? 0)
          if (!best || more > 0 || (more === 0 && match.off < best.off)) best = match
        }
      }
    }
  }
  return best && headingFrom(best)
}

/** Which headings lie where they should, if these two are right. */
function matchAlong(
  columns: readonly Column[],
  [placeA, a]: readonly [number, Corners],
  [placeB, b]: readonly [number, Corners],
): Match | undefined {
  const [from, to] = [centreOf(a), centreOf(b)]
  const apart = distance(from, to)
  if (apart < 1) return undefined
  const scale = apart / (placeB - placeA)
  const direction = unit(subtract(to, from))
  const tolerance = Math.max((1.2 * (heightOf(a) + heightOf(b))) / 2, 0.03 * scale)
  const origin = subtract(from, times(direction, scale * placeA))
  const words: [number, Corners][] = []
  let off = 0
  for (const column of columns) {
    const expected = add(origin, times(direction, scale * column.place))
    const offOf = (word: Corners) => distance(centreOf(word), expected)
    const nearest = column.words.reduce((best, word) => (offOf(word) < offOf(best) ? word : best))
    if (offOf(nearest) >= tolerance) continue
    words.push([column.place, nearest])
    off += offOf(nearest)
  }
  return { words, off }
}

function headingFrom({ words }: Match): RegisterHeading | undefined {
  const across = fitLine(words.map(([place, word]) => [place, centreOf(word).x]))
  const down = fitLine(words.map(([place, word]) => [place, centreOf(word).y]))
  const along = { x: across.slope, y: down.slope }
  const scale = lengthOf(along)
  if (scale < 1) return undefined
  return {
    origin: { x: across.intercept, y: down.intercept },
    direction: times(along, 1 / scale),
    scale,
    rowHeight: median(words.map(([, word]) => heightOf(word))),
  }
}

/** With the usual misreadings of its letters, and at most one stray sign before it. */
const TOTAL_LINE = /^\W*(?:[A-Za-z|]\s+)?GRAN[DO0]\s*[TY][O0]TA[LI1]\b\W*(.*)$/i
const TOTAL_WORD = /^\W*(GRAN[DO0]|[TY][O0]TA[LI1])\W*$/i

/** The words "grand total" of the table's last row. */
export function findGrandTotal(lines: readonly ReadLine[], heading: RegisterHeading | undefined): Corners | undefined {
  const found = lines.flatMap(({ text, corners, words }): Corners[] => {
    const [, rest] = TOTAL_LINE.exec(text.trim()) ?? []
    // More words make a sentence of it, not a label.
    if (rest === undefined || /[A-Za-z]{3,}/.test(rest)) return []
    const [first, second] = words.filter((word) => TOTAL_WORD.test(word.text))
    return [second ? [first!.corners[0], second.corners[1], second.corners[2], first!.corners[3]] : corners]
  })
  if (!heading) return found.sort((a, b) => heightOf(b) - heightOf(a) || centreOf(a).y - centreOf(b).y)[0]
  const { origin, direction, scale, rowHeight } = heading
  const depthOf = (point: Point) => dot(subtract(point, origin), downFrom(direction))
  return found
    .filter(([corner]) => {
      const along = dot(subtract(corner, origin), direction) / scale
      return depthOf(corner) > 3 * rowHeight && Math.abs(along) < 0.6
    })
    .sort((a, b) => depthOf(centreOf(a)) - depthOf(centreOf(b)))[0]
}

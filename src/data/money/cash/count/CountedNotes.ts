import { isJsonObject } from '#core/json/JsonFields.ts'
import { NOTES } from '#core/money/notes.ts'

export type Note = (typeof NOTES)[number]
/** How many there are of each note, the largest note first. With 0 the user has said that there are none. */
export type CountedNotes = ReadonlyMap<Note, number>

/** Whether the cash comes from the day or from the night. */
export type CashCountPurpose = 'day' | 'night'

export const isPurpose = (value: unknown): value is CashCountPurpose => value === 'day' || value === 'night'

/** The highest number that can be entered for one note. */
export const MOST_OF_A_NOTE = 999_999

const isCount = (count: unknown): count is number =>
  Number.isInteger(count) && (count as number) >= 0 && (count as number) <= MOST_OF_A_NOTE

/**
 * Puts the notes in the order of `NOTES`, because an object has its keys smallest first. Those without a number are
 * left out.
 */
export const notesFrom = (countOf: (note: Note) => number | undefined): CountedNotes =>
  new Map(
    NOTES.flatMap((note) => {
      const count = countOf(note)
      return count === undefined ? [] : [[note, count] as const]
    }),
  )

/** undefined when there is an unknown note among them, or a value that is no count. */
export function readCountedNotes(json: unknown): CountedNotes | undefined {
  if (!isJsonObject(json)) return undefined
  const isKnown = ([note, count]: [string, unknown]) => NOTES.some((one) => `${one}` === note) && isCount(count)
  if (!Object.entries(json).every(isKnown)) return undefined
  return notesFrom((note) => json[note] as number | undefined)
}

export const rupeesOf = (notes: CountedNotes): number =>
  [...notes].reduce((sum, [note, count]) => sum + note * count, 0)

export const piecesOf = (notes: CountedNotes): number => [...notes.values()].reduce((sum, count) => sum + count, 0)

/** What a till has. Others may be counted, but nobody supposes them to be there. */
const USUAL: readonly Note[] = [500, 200, 100, 50, 20, 10]

/** The fewest usual notes that make up an amount. What none of them can pay is left over. */
export function notesFor(rupees: number): CountedNotes {
  let left = Math.max(0, Math.floor(rupees))
  return notesFrom((note) => {
    const count = USUAL.includes(note) ? Math.floor(left / note) : 0
    left -= count * note
    return count
  })
}

import { sha256 } from '#core/ids/sha256.ts'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { nightNeeds } from './NightFailure.ts'

const MOST_CASH = 1_000_000_000
const MOST_PAISE = 100_000_000_000
export const MOST_NIGHT_ROWS = 64
const LONGEST_LABEL = 64
/** The only entry of a night without expenses. */
export const NO_EXPENSES = 'confirmed none'

export interface NightAmountEntry {
  readonly label: string
  readonly amount: string
}

/** The form as it was typed. */
export interface NightFields {
  /** By note. */
  readonly noteCounts: Readonly<Record<string, string>>
  readonly upiRows: readonly NightAmountEntry[]
  readonly expenseRows: readonly NightAmountEntry[]
  readonly counted: boolean
  readonly upiNone: boolean
  readonly expensesNone: boolean
}

/** Never an object: it would move a UPI entry named "2026" to the front, and lose one named "__proto__". */
export type NightPairs = readonly (readonly [name: string, value: number])[]

interface NightFormValues {
  readonly denominations: NightPairs
  /** In rupees, like the expenses. */
  readonly upi: NightPairs
  readonly expenses: NightPairs
}

/** What somebody has counted at night. Whatever breaks a rule of the form throws "invalid". */
export class NightDraft {
  readonly fields: NightFields

  constructor(fields: NightFields) {
    this.fields = fields
  }

  formValues(): NightFormValues {
    const { noteCounts, upiRows, expenseRows, counted, upiNone, expensesNone } = this.fields
    nightNeeds(counted, 'invalid')
    return {
      denominations: countedNotes(noteCounts),
      upi: upiNone ? none(upiRows) : amountsOf(upiRows),
      expenses: expensesNone ? none(expenseRows, [NO_EXPENSES, 0]) : amountsOf(expenseRows),
    }
  }

  /** Goes to the server letter for letter: it answers with the hash of what has arrived. */
  get json(): string {
    const { denominations, upi, expenses } = this.formValues()
    return `{"denominations":${jsonOf(denominations)},"upi":${jsonOf(upi)},"expenses":${jsonOf(expenses)}}`
  }

  inputHash = (): Promise<string> => sha256(this.json)
}

const jsonOf = (pairs: NightPairs) =>
  `{${pairs.map(([name, value]) => `${JSON.stringify(name)}:${JSON.stringify(value)}`).join(',')}}`

function countedNotes(counts: NightFields['noteCounts']): NightPairs {
  const known = new Set(NIGHT_NOTES.map(String))
  nightNeeds(
    Object.keys(counts).every((note) => known.has(note)),
    'invalid',
  )
  const pairs = NIGHT_NOTES.flatMap((note) => {
    const typed = counts[note]?.trim()
    if (!typed) return []
    nightNeeds(/^\d{1,7}$/.test(typed), 'invalid')
    return [[String(note), Number(typed)] as const]
  })
  nightNeeds(pairs.reduce((sum, [note, count]) => sum + Number(note) * count, 0) <= MOST_CASH, 'invalid')
  return pairs
}

/** Rows that were filled in and then marked as absent: one of the two is a mistake. */
function none(rows: readonly NightAmountEntry[], ...pairs: NightPairs): NightPairs {
  nightNeeds(!rows.some(({ label, amount }) => label.trim() || amount.trim()), 'invalid')
  return pairs
}

const bytesIn = (label: string): number => new TextEncoder().encode(label.trim()).length

/**
 * As much of a description as a form can hold: some 22 letters in Hindi, Kannada or Telugu. Only a text that comes into an
 * empty field is cut: who types in the middle of a full one would lose its end.
 */
export function fittingLabel(text: string, before: string): string | undefined {
  if (before) return bytesIn(text) > Math.max(LONGEST_LABEL, bytesIn(before)) ? undefined : text
  const letters = [...text]
  while (bytesIn(letters.join('')) > LONGEST_LABEL) letters.pop()
  return letters.join('')
}

/** Which fields of each row can't be sent. */
export function rowFaults(rows: readonly NightAmountEntry[]): { label: boolean; amount: boolean }[] {
  const seen = new Set<string>()
  return rows.map((row) => {
    const label = row.label.trim()
    const isNew = !seen.has(label)
    seen.add(label)
    const isLabel = label !== '' && isNew && bytesIn(label) <= LONGEST_LABEL
    const paise = paiseIn(row.amount)
    return { label: !isLabel, amount: paise === undefined || paise > MOST_PAISE }
  })
}

function amountsOf(rows: readonly NightAmountEntry[]): NightPairs {
  nightNeeds(rows.length > 0 && rows.length <= MOST_NIGHT_ROWS, 'invalid')
  nightNeeds(!rowFaults(rows).some(({ label, amount }) => label || amount), 'invalid')
  const pairs = rows.map(({ label, amount }) => [label.trim(), paiseIn(amount) ?? 0] as const)
  nightNeeds(pairs.reduce((sum, [, paise]) => sum + paise, 0) <= MOST_PAISE, 'invalid')
  return pairs.map(([label, paise]) => [label, paise / 100])
}

/** Stricter than other forms: "1,250" is no amount here, or "10,5" would become a hundred and five. */
function paiseIn(typed: string): number | undefined {
  const [, rupees, fraction = ''] = /^(\d{1,10})(?:\.(\d{1,2}))?$/.exec(typed.trim()) ?? []
  return rupees === undefined ? undefined : Number(rupees) * 100 + Number(fraction.padEnd(2, '0'))
}

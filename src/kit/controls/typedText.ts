import { withoutGrouping } from '#core/money/typedAmount.ts'

export type TypedFilter = 'digits' | 'whole' | 'rupees' | 'plainRupees' | 'decimal2'

const filters: Record<TypedFilter, (text: string) => string> = {
  // Of an account or a code, each one counts.
  digits: (text) => text.replace(/\D/g, ''),
  // A pasted "250.00/-" is 250, and "12,5" is 12: without what parts them they would be 25000 and 125.
  whole: (text) => filters.plainRupees(text).replace(/[.,].*/, ''),
  rupees: (text) => text.replace(/[^\d.,₹\s]/g, ''),
  // For forms that refuse every comma: one that groups digits goes, and "10,5" stays to be seen.
  plainRupees: (text) => withoutGrouping(text.replace(/[^\d.,]/g, '')),
  decimal2: (text) => withDecimals(text, 2),
}

/** A figure with at most so many digits behind its dot. What a comma makes no figure stays, for its form to refuse. */
export function withDecimals(text: string, most: number): string {
  // Grouping goes first: of a pasted "₹1,234.50", "1" alone would be left.
  const kept = filters.plainRupees(text).replace(/^\./, '0.')
  const [whole = '', part] = kept.split('.')
  return kept.includes(',') || part === undefined ? kept : `${whole}.${part.slice(0, most)}`
}

export const filterTyped = (filter: TypedFilter, text: string): string => filters[filter](plainFigure(text))

/** What a field takes of a text. One that holds a figure knows all digits, whatever else it leaves out. */
export function acceptedBy(
  filter: TypedFilter | ((text: string) => string) | undefined,
  isFigure: boolean,
): ((text: string) => string) | undefined {
  if (typeof filter === 'string') return (text) => filterTyped(filter, text)
  if (!isFigure) return filter
  return (text) => (filter ? filter(plainFigure(text)) : plainDigits(text))
}

/** The dot of a pasted "Rs. 50", "रु. 50" or "₹.50" goes with what it ends: without that it would be half a rupee. */
const plainFigure = (text: string): string => plainDigits(text.replace(/[\p{L}\p{M}₹]+\./gu, ''))

/** Hindi, Telugu and Kannada keyboards may write digits of their own: "५00" would be left as an amount of 00. */
export const plainDigits = (text: string): string =>
  text.replace(/[\u0966-\u096f\u0c66-\u0c6f\u0ce6-\u0cef]/g, (digit) => String((digit.charCodeAt(0) - 6) & 15))

/**
 * What the field with the focus shows of a text that went on with a dot or comma, and that text. The next digit goes to its
 * end: else "12.5" would become 125, and "1,250", which is a figure only with its last digit, stay 1.
 */
let shown = ''
let raw = ''

/** Puts the accepted text into the field and leaves the cursor behind the characters that it stood behind. */
export function keepAccepted(input: HTMLInputElement | HTMLTextAreaElement, accept: (text: string) => string): string {
  const { value, selectionStart } = input
  const typed = shown && selectionStart! > shown.length ? value.replace(shown, raw) : value
  const kept = accept(typed)
  shown = /[.,]/.test(typed.charAt(kept.length)) ? kept : ''
  raw = typed
  // Whoever comes back to the field goes on with its count, and whoever has marked it writes another one.
  input.onblur = input.onselect = () => {
    shown = ''
  }
  if (kept !== value) {
    input.value = kept
    // The selection begins at the end by now, and comes along.
    input.selectionEnd = accept(value.slice(0, selectionStart!)).length
  }
  return kept
}

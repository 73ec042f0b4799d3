import type { FocusEvent } from 'react'
import { withoutGrouping } from '#core/money/typedAmount.ts'

export type TypedFilter = 'digits' | 'whole' | 'rupees' | 'balance' | 'plainRupees' | 'decimal2'

/** What a field takes of a text. undefined: nothing, and it stays as it was. */
export type Accept = (text: string) => string | undefined

const filters: Record<TypedFilter, Accept> = {
  // Of an account or a code, each one counts.
  digits: (text) => text.replace(/\D/g, ''),
  // A pasted "250.00/-" is 250, and "12,5" is 12: without what parts them they would be 25000 and 125.
  whole: (text) => filters.plainRupees(text)?.replace(/[.,].*/, ''),
  rupees: (text) => (isOneFigure(text) ? text.replace(/[^\d.,₹\s]/g, '') : undefined),
  // An overdraft may begin below 0.
  balance: (text) => (isOneFigure(text.replace(/^[\s₹]*-/, '')) ? text.replace(/[^\d.,₹\s-]/g, '') : undefined),
  // For forms that refuse every comma: one that groups digits goes, and "10,5" stays to be seen.
  plainRupees: (text) => {
    const kept = withoutGrouping(text.replace(/[^\d.,\s]/g, '').trim())
    return isOneFigure(text) && !/\s/.test(kept) ? kept : undefined
  },
  decimal2: (text) => withDecimals(text, 2),
}

/** Of "1e5", "178-179" or "-5", the digits alone would be another figure. */
const isOneFigure = (text: string): boolean => !/\d.*[^\d.,₹\s].*\d|[-−–]\s*₹?\s*\.?\d/.test(text)

/** A figure with at most so many digits behind its dot. What a comma makes no figure stays, for its form to refuse. */
export function withDecimals(text: string, most: number): string | undefined {
  // Grouping goes first: of a pasted "₹1,234.50", "1" alone would be left.
  const kept = filters.plainRupees(text)?.replace(/^\./, '0.')
  const [whole = '', part] = kept?.split('.') ?? []
  return kept?.includes(',') || part === undefined ? kept : `${whole}.${part.slice(0, most)}`
}

export const filterTyped = (filter: TypedFilter, text: string): string | undefined => filters[filter](plainFigure(text))

/** What a field takes of a text. One that holds a figure knows all digits, whatever else it leaves out. */
export function acceptedBy(filter: TypedFilter | Accept | undefined, isFigure: boolean): Accept | undefined {
  if (typeof filter === 'string') return (text) => filterTyped(filter, text)
  if (!isFigure) return filter
  return (text) => (filter ? filter(plainFigure(text)) : plainDigits(text))
}

/**
 * No longer than `most`, unless it was so `before`. The browser would cut a pasted "₹ 1,250.50" before its signs go, and
 * leave 125.
 */
export const fitting =
  (accept: Accept, most: number | undefined, before: string): Accept =>
  (text) => {
    const kept = accept(text)
    return most && kept && kept.length > Math.max(most, before.length) ? undefined : kept
  }

/** The dot of a pasted "Rs. 50", "रु. 50" or "₹.50" goes with what it ends: without that it would be half a rupee. */
const plainFigure = (text: string): string => plainDigits(text.replace(/[\p{L}\p{M}₹]+\./gu, ''))

/** Hindi, Telugu and Kannada keyboards may write digits of their own: "५00" would be left as an amount of 00. */
export const plainDigits = (text: string): string =>
  text.replace(/[\u0966-\u096f\u0c66-\u0c6f\u0ce6-\u0cef]/g, (digit) => String((digit.charCodeAt(0) - 6) & 15))

/**
 * For fields whose text doesn't begin at their left edge: whoever taps one writes another figure. Else a tap could bring
 * the cursor before a 0, where a typed 3 becomes 30.
 */
export const markText = ({ target }: FocusEvent<HTMLInputElement | HTMLTextAreaElement>): void => target.select()

/** Not every browser goes to a field whose text is marked. */
export function goToText(field: HTMLInputElement | null): void {
  field?.focus()
  field?.select()
}

/**
 * What the field with the focus shows of a text that went on with a dot or comma, and that text. The next digit goes to its
 * end: else "12.5" would become 125, and "1,250", which is a figure only with its last digit, stay 1.
 */
let shown = ''
let raw = ''

/** Puts the accepted text into the field, or `before`, and leaves the cursor behind the characters that it stood behind. */
export function keepAccepted(input: HTMLInputElement | HTMLTextAreaElement, accept: Accept, before: string): string {
  const { value, selectionStart } = input
  const typed = shown && selectionStart! > shown.length ? value.replace(shown, raw) : value
  const taken = accept(typed)
  // What was filled in from elsewhere may itself be no figure, and must not stand in the way of a right one.
  const kept = taken ?? accept(before) ?? ''
  shown = taken !== undefined && /[.,]/.test(typed.charAt(kept.length)) ? kept : ''
  raw = typed
  // Whoever comes back to the field goes on with its count, and whoever has marked it writes another one.
  input.onblur = input.onselect = () => {
    shown = ''
  }
  if (kept !== value) {
    input.value = kept
    // The selection begins at the end by now, and comes along.
    input.selectionEnd = accept(value.slice(0, selectionStart!))?.length ?? kept.length
  }
  return kept
}

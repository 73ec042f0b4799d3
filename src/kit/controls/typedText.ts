export type TypedFilter = 'digits' | 'rupees' | 'decimal2' | 'alnum'

const filters: Record<TypedFilter, (text: string) => string> = {
  digits: (text) => text.replace(/\D/g, ''),
  rupees: (text) => text.replace(/[^0-9.,₹\s]/g, ''),
  // A pasted "₹1,234.50" keeps its value: grouping goes first, or "1" alone would be left.
  decimal2: (text) => /^\d+\.?\d{0,2}/.exec(text.replace(/[^\d.]/g, '').replace(/^\./, '0.'))?.[0] ?? '',
  alnum: (text) => text.replace(/[^a-zA-Z0-9\s\-_.,]/g, ''),
}

export const filterTyped = (filter: TypedFilter, text: string): string => filters[filter](text)

/** Puts the accepted text into the field and leaves the cursor behind the characters that it stood behind. */
export function keepAccepted(input: HTMLInputElement | HTMLTextAreaElement, accept: (text: string) => string): string {
  const kept = accept(input.value)
  if (kept !== input.value) {
    const cursor = accept(input.value.slice(0, input.selectionStart ?? input.value.length)).length
    input.value = kept
    input.setSelectionRange(cursor, cursor)
  }
  return kept
}

const finite = (number: number) => (Number.isFinite(number) ? number + 0 : undefined)

/** A number or truth value as text; nothing for an object, a list or what is missing. */
export function asText(value: unknown): string | undefined {
  if (typeof value === 'string') return value
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : undefined
}

/** A text as it is; nothing for any other kind. */
export const textOnly = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined)

/** A number, or a text that is one in decimal digits. */
export function asNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return finite(value)
  const isDecimal = typeof value === 'string' && /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i.test(value)
  return isDecimal ? finite(Number(value)) : undefined
}

/** A number without its fraction, or a text that is a whole number. */
export function asWhole(value: unknown, cut: (number: number) => number = Math.trunc): number | undefined {
  if (typeof value === 'number') return finite(cut(value))
  return typeof value === 'string' && /^\s*[+-]?\d+\s*$/.test(value) ? finite(Number(value)) : undefined
}

/** As `asWhole`, with the fraction rounded. */
export const readWholeNumber = (value: unknown): number | undefined => asWhole(value, Math.round)

/**
 * Takes out the commas or blanks that group digits: "1,25,050" and "1 25 050" are 125050. Any other one stays, and makes
 * the text no amount: without it "10,5" would pass for 105, and "5000 500" or "1,000 500", which are two, for one.
 */
export const withoutGrouping = (text: string): string =>
  /^-?\d{1,3}(?:(?:,\d{2,3})*,\d{3}|(?:\s\d{2,3})*\s\d{3})(\.\d*)?$/.test(text) ? text.replace(/[,\s]/g, '') : text

const clean = (text: string) => withoutGrouping(text.replace(/(?<![\d\s₹])[\s₹]+|[\s₹]+(?![\d\s₹])/g, ''))

interface TypedRupees {
  readonly negative?: boolean
  readonly max?: number
}

/** An empty field is 0; nothing for what is no amount: 12 · 12. · .5 · 12.50, but not 12.345. */
export function readTypedRupees(text: string, options: TypedRupees = {}): number | undefined {
  const { negative = false, max = 9_999_999_999.99 } = options
  const typed = clean(text)
  if (typed === '') return 0
  if (!/^-?(?:\d+(?:\.\d{0,2})?|\.\d{1,2})$/.test(typed)) return undefined
  const rupees = Number(typed) + 0
  return Math.abs(rupees) <= max && (negative || rupees >= 0) ? rupees : undefined
}

/** undefined for an empty field, too: nobody has said anything, and a 0 would say "free". */
export const typedRupees = (text: string): number | undefined =>
  clean(text) === '' ? undefined : readTypedRupees(text)

/** For forms that count in whole paise: 12 · 12.5, but not 12. or .5. An empty field is 0 unless something else is given. */
export function readTypedPaise(text: string, ...given: [whenEmpty?: number | undefined]): number | undefined {
  const typed = clean(text)
  // A parameter with a default would turn a given `undefined` into 0, and a missing amount into a counted one.
  if (typed === '') return given.length > 0 ? given[0] : 0
  const [, rupees, paise = ''] = /^(\d{1,9})(?:\.(\d{1,2}))?$/.exec(typed) ?? []
  return rupees === undefined ? undefined : Number(rupees) * 100 + Number(paise.padEnd(2, '0'))
}

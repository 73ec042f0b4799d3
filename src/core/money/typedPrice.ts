import { readTypedRupees } from '#core/money/typedAmount.ts'

/** No bottle costs a crore. A barcode has 8 digits or more, and a scanner writes it into whichever field is open. */
const MOST = 9_999_999.99

/** The price of one bottle in rupees; 0 for an empty field, undefined for what can't be a price. */
export const typedPrice = (text: string): number | undefined => readTypedRupees(text, { max: MOST })

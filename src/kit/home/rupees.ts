import { formatRupees } from '#core/money/rupees.ts'

/** "₹1235", as the older homes, balances and tips write every amount. */
export const homeRupees = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', grouped: false })

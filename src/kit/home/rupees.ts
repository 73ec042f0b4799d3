import { formatRupees } from '#core/money/rupees.ts'

/** "₹1235", as the older homes write every amount. */
export const homeRupees = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', grouped: false })

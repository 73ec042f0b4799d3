import { formatRupees } from '#core/money/rupees.ts'

/** "₹1250" */
export const tipRupees = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', grouped: false })

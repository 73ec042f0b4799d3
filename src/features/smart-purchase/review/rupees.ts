import { formatRupees } from '#core/money/rupees.ts'

/** On the cards, where amounts are compared with the bill's. */
export const wholeRupees = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', grouped: false })

/** Where one reckons with them. */
export const exactRupees = (rupees: number): string => formatRupees(rupees, { grouped: false })

import { formatRupees } from '#core/money/rupees.ts'

/** Where one reckons with them. */
export const exactRupees = (rupees: number): string => formatRupees(rupees, { grouped: false })

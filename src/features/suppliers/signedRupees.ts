import { formatRupees } from '#core/money/rupees.ts'

/** "−₹200": more was paid than is due. */
export const signedRupees = (rupees: number): string => formatRupees(rupees, { paise: 'whenNeeded', minus: '−₹' })

import { formatRupees } from '#core/money/rupees.ts'

/** "₹1,234" and "₹1,234.50" */
export const rupees = (amount: number): string => formatRupees(amount, { paise: 'whenNeeded' })

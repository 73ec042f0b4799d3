import { formatExactRupees } from '#core/money/rupees.ts'

/** "750ml · ₹620" */
export const sizeAndPrice = (size: string | undefined, mrp: number): string =>
  [size, mrp > 0 && formatExactRupees(mrp)].filter(Boolean).join(' · ')

import { formatExactRupees } from '#core/money/rupees.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'

/** "750ml · ₹620" */
export const sizeAndPrice = (size: string | undefined, mrp: number): string =>
  [size && sizeLabel(size), mrp > 0 && formatExactRupees(mrp)].filter(Boolean).join(' · ')

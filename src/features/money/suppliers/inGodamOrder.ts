import { compareText } from '#core/text/compareText.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'

/** Suppliers with whom the shop still works come first, and among them those to whom most is due. */
export const inGodamOrder = (vendors: readonly Vendor[]): Vendor[] =>
  vendors.toSorted(
    (a, b) =>
      Number(b.isActive) - Number(a.isActive) ||
      b.outstandingBalance - a.outstandingBalance ||
      compareText(a.name.toLowerCase(), b.name.toLowerCase()),
  )

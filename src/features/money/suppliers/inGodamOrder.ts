import { compareText } from '#core/text/compareText.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'

/** Those with whom the shop still works, and among them those who wait for the most. */
export const inGodamOrder = (vendors: readonly Vendor[]): Vendor[] =>
  vendors.toSorted(
    (a, b) =>
      Number(b.isActive) - Number(a.isActive) ||
      b.outstandingBalance - a.outstandingBalance ||
      compareText(a.name.toLowerCase(), b.name.toLowerCase()),
  )

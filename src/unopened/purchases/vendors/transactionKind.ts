/*
 * Turns a ledger entry into the words that present it, and works out its tax. Both rest on
 * `isBought`: whatever is not of type "purchase" is worded as a payment.
 */
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import type { VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'
import { purchaseStatuses } from '#data/stock/purchases/StockPurchase.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { vendorTexts } from './texts/index.ts'

interface Kind {
  readonly isPurchase: boolean
  readonly label: string
  /** Where the entry names no supplier. */
  readonly title: string
  readonly status: string
}

const isBought = ({ type }: VendorTransaction): boolean => type === 'purchase'

export function transactionKind(bhasha: Bhasha, entry: VendorTransaction): Kind {
  const { status } = entry
  const isPurchase = isBought(entry)
  const older = bhasha.of(olderTexts)
  const t = bhasha.of(vendorTexts)
  // Case does not matter for a known status, which gets its translated word. Another one is shown
  // as it came, in capitals; a missing one depends on the kind of entry.
  const known = purchaseStatuses.find((one) => one === status?.toLowerCase())
  return {
    isPurchase,
    label: isPurchase ? bhasha.of(boughtTexts).purchase : older.payment,
    title: isPurchase ? t.stockPurchase : older.payment,
    status: (known ? older[known] : (status ?? (isPurchase ? older.approved : t.completed))).toUpperCase(),
  }
}

/** Only purchases are taxed, 2 % unless the server says otherwise; a payment has this only from the server. */
export function taxOf(entry: VendorTransaction): number | undefined {
  // A tax of 0 from the server stands, as only undefined counts as missing. Otherwise a subtotal
  // of 1,000 gives 20.
  if (entry.taxAmount !== undefined || !isBought(entry)) return entry.taxAmount
  return (entry.subtotal ?? entry.amount) * 0.02
}

/*
 * Puts sample purchases on a page to look at: one that waits, with and without the means to
 * decide, and one that was rejected. The samples are made from JSON by the reader of real
 * purchases, so the cards get what that reader yields. A button opens the whole screen, which
 * loads its own lists and knows nothing of these samples.
 */
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readStockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { askApproval, askRejection } from './askDecision.tsx'
import { type Decide, PendingCard, PurchaseCard } from './PurchaseCards.tsx'
import { stockManagementScreen } from './screens.ts'

/**
 * What the caller gives comes last, so it adds to these fields or replaces them. The goods come to
 * 240 × 104 + 48 × 768 = 61,824, with a round_off of -0.25 beside it.
 */
const bought = (json: JsonObject) =>
  readStockPurchase(
    new JsonFields({
      vendor_name: 'Sri Venkateshwara Wholesale Liquor and Beverages Agency',
      shop_name: 'Balaji Wines Main Road',
      created_by_name: 'Vikram Rao',
      created_by_role: 'manager',
      created_at: '2026-01-05T18:30:00Z',
      round_off: -0.25,
      items: [
        { product_name: 'Old Fort – 180 ml', brand_name: 'Old Fort', size: '180 ML', quantity: 240, cost_price: 104 },
        {
          product_name: 'Mayurgarh Gold - 750ml',
          brand_name: 'Mayurgarh',
          size: '750ml',
          quantity: 48,
          cost_price: 768,
        },
      ],
      ...json,
    }),
  )

/**
 * No status is given, so it has the one that the reader makes of a missing field.
 */
const waiting = bought({ id: '1', receipt_number: 'INV-3200', receipt_date: '2026-01-05T06:00:00Z' })
const rejected = bought({
  id: '2',
  receipt_number: 'INV-3199',
  status: 'rejected',
  rejection_reason: 'Not our order',
  rejected_at: '2026-01-06T06:00:00Z',
})
/** The older page where purchases are approved, and its cards. With `?phone` it opens for whoever is signed in. */
export default function StockPurchasesGallery() {
  const app = useApp()
  // These open the real dialogs, and a yes goes to StockPurchaseProvider. The answer returns to
  // the card alone, as there is no list here to take the purchase from.
  const decide: Decide = {
    approve: (purchase) => askApproval(app, purchase),
    reject: (purchase) => askRejection(app, purchase),
  }
  return (
    <div style={{ display: 'grid', gap: 12, padding: 16 }} data-look="older">
      <CustomButton label="Stock Purchases" testId="open-stock-purchases" onTap={() => open(stockManagementScreen)} />
      <PendingCard purchase={waiting} decide={decide} />
      <PendingCard purchase={waiting} decide={undefined} />
      <PurchaseCard purchase={rejected} decide={undefined} />
    </div>
  )
}

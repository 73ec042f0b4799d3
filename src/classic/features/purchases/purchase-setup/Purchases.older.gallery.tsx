/*
 * Gathers four ways into the purchase screens on one page, to open each of them directly. Every
 * door is a row of label, short id and what a tap does, and `ShopDoors` draws them.
 */
import { stockPurchaseHistoryScreen } from '#classic/features/purchases/purchase-history/screens.ts'
import { enterSlip } from '#classic/features/purchases/slip-entry/screens.ts'
import { stockManagementScreen } from '#classic/features/purchases/stock-purchases/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { purchaseEntrySetupScreen } from './screens.ts'

/** How purchases are entered by hand and found again, on the real shops of whoever is signed in. */
export default function PurchasesGallery() {
  const app = useApp()
  // `as const` keeps each row a fixed triple; as plain arrays their three types would blur into
  // one union.
  const doors = [
    ['Add purchase', 'slip', () => enterSlip(app)],
    ['Record a purchase', 'setup', () => open(purchaseEntrySetupScreen, {})],
    ['Purchase History', 'history', () => open(stockPurchaseHistoryScreen, {})],
    ['Stock Purchases', 'approvals', () => open(stockManagementScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="purchases" />
}

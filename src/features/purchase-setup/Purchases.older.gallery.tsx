/*
 * Draws a column of buttons that lead to the purchase screens, with the shop picker first. The
 * selected shop lives in ShopSelectionProvider, not here, and its name labels the first button, so
 * a new choice is seen as soon as the observer draws again.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { stockPurchaseHistoryScreen } from '#features/purchase-history/screens.ts'
import { enterSlip } from '#features/slip-entry/screens.ts'
import { stockManagementScreen } from '#features/stock-purchases/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { purchaseEntrySetupScreen } from './screens.ts'

/** How purchases are entered by hand and found again, on the real shops of whoever is signed in. */
export default observer(function PurchasesGallery() {
  const app = useApp()
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => {
    // Shops aren't asked for without a signed-in owner.
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    // A picker that gives back no shop leaves the earlier selection in place.
    if (shop) selectShop(shop)
  }
  // as const keeps each row a tuple, so label, id and onTap have their own types in the map below.
  // The id is also the key and ends the test id, as in purchases-slip, so it must be unique.
  const doors = [
    [selectedShop?.name ?? 'Shop', 'shop', choose],
    ['Add purchase', 'slip', () => enterSlip(app)],
    ['Record a purchase', 'setup', () => open(purchaseEntrySetupScreen, {})],
    ['Purchase History', 'history', () => open(stockPurchaseHistoryScreen, {})],
    ['Stock Purchases', 'approvals', () => open(stockManagementScreen)],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`purchases-${id}`} onTap={onTap} />
      ))}
    </main>
  )
})

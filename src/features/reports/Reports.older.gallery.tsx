/*
 * Draws a column of buttons that lead to the report screens, with the shop picker first. The
 * choice is kept in ShopSelectionProvider, and the observer draws the first button anew with the
 * name of the shop now selected.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { monthlyRegisterScreen, purchaReportScreen, reportsScreen } from './screens.ts'

/** The register of a shop, by day and by month, with the real figures of whoever is signed in. */
export default observer(function ReportsGallery() {
  const app = useApp()
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => {
    // The shop list is loaded here for a signed-in owner, so that the picker has something to
    // offer.
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    // Without a shop from the picker, the selection stays as it was.
    if (shop) selectShop(shop)
  }
  // Each id serves as key and as the end of a test id, such as reports-open-month, so no two rows
  // may share one.
  const doors = [
    [selectedShop?.name ?? 'Shop', 'shop', choose],
    ['Reports & Analytics', 'home', () => open(reportsScreen)],
    ['Purcha Report', 'day', () => open(purchaReportScreen)],
    ['Monthly Register', 'month', () => open(monthlyRegisterScreen)],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`reports-open-${id}`} onTap={onTap} />
      ))}
    </main>
  )
})

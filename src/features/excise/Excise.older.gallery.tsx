/*
 * Shows two buttons for trying out the excise screens: one picks a shop and keeps it in
 * ShopSelectionProvider, the other opens the excise home. The first carries the name of the
 * selected shop, or a plain word until there is one.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { exciseHomeScreen } from './screens.ts'

/** Licences, daily reports and bottle codes, on the real shops of whoever is signed in. */
export default observer(function ExciseGallery() {
  const app = useApp()
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // Shops are asked for only if the session has an owner.
  useEffect(() => {
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    // Leaving the picker without a choice keeps the shop selected before.
    if (shop) selectShop(shop)
  }
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label={selectedShop?.name ?? 'Shop'} testId="excise-shop" onTap={choose} />
      <CustomButton label="Excise" testId="excise-home" onTap={() => open(exciseHomeScreen)} />
    </main>
  )
})

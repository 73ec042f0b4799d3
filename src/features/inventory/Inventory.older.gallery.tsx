/*
 * Shows a page of buttons that lead into the inventory screens with the shops of the signed-in
 * user. The selected shop lives in ShopSelectionProvider, and as the page is an observer, a new
 * choice changes the first button's label and the shop that the photo pages get.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { inventoryScreen, productPhotoOnboardingScreen } from './screens.ts'

/** The bottles of the real shops of whoever is signed in. */
export default observer(function InventoryGallery() {
  const app = useApp()
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  useEffect(() => {
    // Nothing is loaded while nobody is signed in.
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    // Closing the picker without a choice keeps the shop as it was.
    if (shop) selectShop(shop)
  }
  // Returns the tap handler, so the shop is read at render and the page opens only on the tap.
  const photos = (category: string) => () =>
    open(productPhotoOnboardingScreen, { shopId: selectedShop?.id ?? '', category })
  const doors = [
    [selectedShop?.name ?? 'Shop', 'shop', choose],
    ['Inventory', 'open', () => open(inventoryScreen)],
    ['Photos of the beers', 'photos-beer', photos('Beer')],
    ['Photos of all else', 'photos-other', photos('non-beer')],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`inventory-${id}`} onTap={onTap} />
      ))}
    </main>
  )
})

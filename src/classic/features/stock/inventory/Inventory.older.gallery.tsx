/*
 * Offers three doors: to the inventory, and to the photo pages for beer and for all else.
 */
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { inventoryScreen, productPhotoOnboardingScreen } from './screens.ts'

/** The bottles of the real shops of whoever is signed in. */
export default function InventoryGallery() {
  const shops = useApp().get(ShopSelectionProvider)
  // Answers a handler, so the shop is read when a door is opened, not when the list is drawn. With
  // no shop selected the id is "".
  const photos = (category: string) => () =>
    open(productPhotoOnboardingScreen, { shopId: shops.selectedShop?.id ?? '', category })
  const doors = [
    ['Inventory', 'open', () => open(inventoryScreen)],
    ['Photos of the beers', 'photos-beer', photos('Beer')],
    ['Photos of all else', 'photos-other', photos('non-beer')],
  ] as const
  return <ShopDoors doors={doors} testId="inventory" />
}

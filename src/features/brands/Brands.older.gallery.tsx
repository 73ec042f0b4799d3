/*
 * Shows buttons that select a shop and open the screens for adding, importing and editing brands.
 * Four of the screens open without input. Only editing needs a step before it, in which a product
 * is picked from the selected shop.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { editModelOf } from '#data/brands/BrandVariantEditModel.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { showProductPickerSheet } from '#kit/pick/ProductPickerSheet.tsx'
import { showShopPicker } from '#kit/pick/showShopPicker.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import {
  brandCatalogScreen,
  brandImportScreen,
  brandOnboardingScreen,
  customBrandScreen,
  editBrandVariantScreen,
} from './screens.ts'

/** How brands come into the real shops of whoever is signed in. */
export default observer(function BrandsGallery() {
  const app = useApp()
  const { shops, selectedShop, selectShop, ensureLoaded } = app.get(ShopSelectionProvider)
  // Without an owner in the session no shops are asked for here.
  useEffect(() => {
    if (app.session.owner) void ensureLoaded()
  }, [app, ensureLoaded])
  const choose = async () => {
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    if (shop) selectShop(shop)
  }
  // With no shop selected the picker gets undefined as its shop. The editor receives the product
  // itself besides the model made from it; without a pick it stays closed.
  const edit = async () => {
    const product = await showProductPickerSheet({ shopId: selectedShop?.id })
    if (product) await open(editBrandVariantScreen, { model: editModelOf(product), product })
  }
  // Label, id and action of each button. The id is both the React key and the end of the test id,
  // so it must be unique; the first label changes with the shop. `as const` keeps the rows as
  // tuples, which the destructuring below relies on.
  const doors = [
    [selectedShop?.name ?? 'Shop', 'shop', choose],
    ['Brand Onboarding', 'onboarding', () => open(brandOnboardingScreen)],
    ['Brand Catalogs', 'catalogue', () => open(brandCatalogScreen)],
    ['Bulk Brand Import', 'import', () => open(brandImportScreen)],
    ['Add Custom Brand', 'custom', () => open(customBrandScreen)],
    ['Edit Brand Variant', 'edit', edit],
  ] as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`brands-${id}`} onTap={onTap} />
      ))}
    </main>
  )
})

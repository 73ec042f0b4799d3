/*
 * Offers a button for each way into the brand screens, drawn by ShopDoors from rows of label, id
 * and action. Four open their screen directly; editing needs a product, so that one asks for it
 * first.
 */
import { showProductPickerSheet } from '#classic/kit/pick/ProductPickerSheet.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { editModelOf } from '#data/stock/brands/BrandVariantEditModel.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import {
  brandCatalogScreen,
  brandImportScreen,
  brandOnboardingScreen,
  customBrandScreen,
  editBrandVariantScreen,
} from './screens.ts'

/** How brands come into the real shops of whoever is signed in. */
export default function BrandsGallery() {
  const shops = useApp().get(ShopSelectionProvider)
  const edit = async () => {
    // With no shop selected, the picker is opened with an undefined shopId.
    const product = await showProductPickerSheet({ shopId: shops.selectedShop?.id })
    // Nothing opens if no product was picked. The screen gets the edit model made from the product
    // and the product itself.
    if (product) await open(editBrandVariantScreen, { model: editModelOf(product), product })
  }
  const doors = [
    ['Brand Onboarding', 'onboarding', () => open(brandOnboardingScreen)],
    ['Brand Catalogs', 'catalogue', () => open(brandCatalogScreen)],
    ['Bulk Brand Import', 'import', () => open(brandImportScreen)],
    ['Add Custom Brand', 'custom', () => open(customBrandScreen)],
    ['Edit Brand Variant', 'edit', edit],
  ] as const
  return <ShopDoors doors={doors} testId="brands" />
}

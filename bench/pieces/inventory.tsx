import { productsGridScreen } from '#classic/features/stock/inventory/screens.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** All spirits of the shop with 2,400 goods, to which no button of the app leads. */
export default async function inventory(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  await textsIn('en').load()
  const shops = app.get(ShopSelectionProvider)
  await shops.loadShops()
  showPages(app)
  void open(productsGridScreen, { shopId: shops.shops[2]!.id, kind: 'English' })
}

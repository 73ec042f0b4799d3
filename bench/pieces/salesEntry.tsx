import { dailySalesEntryScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** The sale by hand, which has no button in the app, in the shop with 2,400 goods. */
export default async function salesEntry(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  showPages(app)
  const shops = app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  shops.selectShop(shops.shops[2]!)
  void open(dailySalesEntryScreen, {})
}

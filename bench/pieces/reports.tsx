import { monthlyRegisterScreen, purchaReportScreen } from '#classic/features/reports/reports/screens.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** The month of the shop with 2,400 goods, and below it the day's sheet of the first shop. */
export default async function reports(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  await textsIn('en').load()
  const shops = app.get(ShopSelectionProvider)
  await shops.loadShops()
  showPages(app)
  shops.selectShop(shops.shops[0]!)
  void open(purchaReportScreen)
  await new Promise((done) => setTimeout(done, 1000))
  shops.selectShop(shops.shops[2]!)
  void open(monthlyRegisterScreen)
}

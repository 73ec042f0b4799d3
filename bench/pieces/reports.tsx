import { createRoot } from 'react-dom/client'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { monthlyRegisterScreen, purchaReportScreen } from '#features/reports/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** The month of the shop with 2,400 goods, and below it the day's sheet of the first shop. */
export default async function reports(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  await textsIn('en').load()
  const shops = app.get(ShopSelectionProvider)
  await shops.loadShops()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  shops.selectShop(shops.shops[0]!)
  void open(purchaReportScreen)
  await new Promise((done) => setTimeout(done, 1000))
  shops.selectShop(shops.shops[2]!)
  void open(monthlyRegisterScreen)
}

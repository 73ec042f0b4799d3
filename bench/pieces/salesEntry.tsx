import { createRoot } from 'react-dom/client'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { dailySalesEntryScreen } from '#features/sales-entry/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** The sale by hand, which has no button in the app, in the shop with 2,400 goods. */
export default async function salesEntry(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  const shops = app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  shops.selectShop(shops.shops[2]!)
  void open(dailySalesEntryScreen, {})
}

import { createRoot } from 'react-dom/client'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { productsGridScreen } from '#features/inventory/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

/** All spirits of the shop with 2,400 goods, to which no button of the app leads. */
export default async function inventory(): Promise<void> {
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
  void open(productsGridScreen, { shopId: shops.shops[2]!.id, kind: 'English' })
}

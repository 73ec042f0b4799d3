/*
 * Shows the form for a purchase by hand, already filled with the goods of one shop. The page stack
 * is mounted before the shops and goods are fetched, and the form opens last because it takes
 * products and stock as parameters.
 */
import { purchaseByHandScreen } from '#classic/features/purchases/purchase-by-hand/screens.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** A delivery by hand, which has no button in the app, in the shop with 2,400 goods. */
export default async function purchaseByHand(): Promise<void> {
  const { app, connectivity } = benchApp()
  connectivity.become('wifi')
  await textsIn('en').load()
  showPages(app)
  const shops = app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  // The third shop, so there must be at least three: with fewer, `shop.id` throws.
  const shop = shops.shops[2]!
  const goods = new ProductProvider(app)
  await goods.loadProducts({ shopId: shop.id, limit: 4000, purchasePriority: true })
  const { products, stock = new Map() } = goods
  void open(purchaseByHandScreen, { shop, category: 'English', day: '2026-01-05' as BookingDay, products, stock })
}

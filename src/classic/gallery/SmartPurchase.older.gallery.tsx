/*
 * Opens the smart purchase entry from two buttons that differ only in their category. Before the
 * screen opens, the products and stock of the selected shop are loaded, then handed over together
 * with today's day. What the screen gives back on closing decides whether a message is shown.
 */
import { aiPurchaseEntryScreen } from '#classic/features/purchases/smart-purchase/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'

/** With the goods of the chosen shop, as the page before it will do. */
async function enter(app: App, category: string) {
  const shops = app.get(ShopSelectionProvider)
  // The selected shop is read only after this wait.
  await shops.ensureLoaded()
  const shopId = shops.selectedShop?.id
  // Made anew for each tap, so nothing loaded for an earlier visit is carried over.
  const goods = new ProductProvider(app)
  // Both loads run side by side. With no shop selected they are skipped and the screen opens all
  // the same.
  if (shopId) await Promise.all([goods.loadProducts({ shopId, limit: 4000 }), goods.loadStock(shopId)])
  // The empty map stands in only where the stock is undefined.
  const { products, stock = new Map() } = goods
  const day = phoneToday(app.platform.clock.now()) as BookingDay
  const end = await open(aiPurchaseEntryScreen, { category, day, products, stock })
  // A booked purchase has said so itself.
  if (end && end !== 'applied') SnackbarHelper.showInfo(end)
}

export default function SmartPurchaseGallery() {
  const app = useApp()
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Smart purchase" testId="gallery-purchase" onTap={() => enter(app, 'Whisky')} />
      <CustomButton label="Smart purchase: beer" testId="gallery-purchase-beer" onTap={() => enter(app, 'Beer')} />
    </main>
  )
}

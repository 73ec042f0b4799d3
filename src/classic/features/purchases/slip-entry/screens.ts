import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { slipTexts } from './texts/index.ts'

export interface SlipInput {
  readonly shopId: string
  /** "" when nobody knows it. */
  readonly shopName: string
}

/** A supplier's bill, typed line by line until it comes to its printed total. */
const slipEntryScreen = defineScreen<SlipInput, StockPurchase>(() => import(`./SlipEntryScreen.tsx`))

/** A bill of today, for the shop that is chosen. */
export async function enterSlip(app: App): Promise<StockPurchase | undefined> {
  const shops = app.get(ShopSelectionProvider)
  // The list of shops may still be on its way, or may not have come the last time.
  if (!shops.selectedShop) await shops.loadShops()
  const { selectedShop: shop } = shops
  if (shop) return open(slipEntryScreen, { shopId: shop.id, shopName: shop.name })
  SnackbarHelper.showError(app.get(Bhasha).of(slipTexts).chooseShopFirst)
  return undefined
}

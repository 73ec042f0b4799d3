import { purchaseByHandScreen } from '#classic/features/purchases/purchase-by-hand/screens.ts'
import { aiPurchaseEntryScreen } from '#classic/features/purchases/smart-purchase/screens.ts'
import { productPhotoOnboardingScreen } from '#classic/features/stock/inventory/screens.ts'
import type { App } from '#core/App.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { getPhotoStatus } from '#data/stock/products/PhotoStatus.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { PurchaseSetupState } from './PurchaseSetupState.ts'
import { purchaseSetupTexts } from './texts/index.ts'

/** Opens the entry that was chosen. true: a delivery is in the books, or waits there. */
export async function beginPurchase(app: App, state: PurchaseSetupState, category: SaleKind): Promise<boolean> {
  app.platform.haptics.medium()
  const { shop, day, goods } = state
  const about = { category, day, products: goods.products, stock: goods.stock ?? new Map() }
  if (state.mode === 'ai') {
    if (!(await hasPhotos(app, shop.id, category))) return false
    const end = await open(aiPurchaseEntryScreen, about)
    if (end !== 'switch_manual') {
      // That bill was entered before: he sees it among those of the day.
      if (end === 'pehle_se') void state.bought.load()
      return end === 'applied'
    }
    state.setMode('manual')
  }
  return (await open(purchaseByHandScreen, { ...about, shop })) === 'submitted'
}

/** Rows of a bill find their product by its photo. Whether there are enough can't always be said, and then he goes on. */
async function hasPhotos(app: App, shopId: string, category: SaleKind): Promise<boolean> {
  const isBeer = category === 'Beer'
  const kind = isBeer ? 'Beer' : 'non-beer'
  const isSameSession = app.session.sameAsNow()
  const missing = async (unknown: number) => {
    const { success, data } = await getPhotoStatus(app, kind, shopId)
    return success && data ? (data.isComplete ? 0 : data.incomplete) : unknown
  }
  const count = await missing(0)
  if (!isSameSession()) return false
  if (count < 1) return true
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(purchaseSetupTexts)
  const goesOn = await confirm({
    title: t.photosRequired,
    text: `${isBeer ? t.beerNeedsPhotos(count) : t.othersNeedPhotos(count)} ${t.goesWithoutPhotos(t.byHand)}`,
    yes: t.addPhotos,
    yesTestId: 'buy-add-photos',
  })
  if (!goesOn) return false
  await open(productPhotoOnboardingScreen, { shopId, category: kind })
  return (await missing(1)) < 1 && isSameSession()
}

/*
 * Leads to the smart sale, the AI sales entry and the review of a sale. The first two open at
 * once. The review first needs a work with a result: it opens the work for a shop and yesterday's
 * day, and only where that has no result yet does it send two pages to the service and let the
 * work take the answer.
 */
import { aiSalesEntryScreen } from '#classic/features/sales/ai-sales-entry/screens.ts'
import { smartSaleResultPage } from '#classic/features/sales/smart-sale/resultScreen.ts'
import { smartSaleScreen } from '#classic/features/sales/smart-sale/screens.ts'
import type { App } from '#core/App.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SaleWorks } from '#data/sales/smart-sale/SaleWorks.ts'
import { SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'

/** The review of a register that is read at once; a begun one goes on. */
async function reviewSale(app: App, shopAt: number) {
  const shops = app.get(ShopSelectionProvider)
  // An already filled list is used as it is.
  if (shops.shops.length === 0) await shops.loadShops()
  // With two shops, `shopAt` 2 finds nothing and the first shop is taken; with none at all the
  // function ends below.
  const shop = shops.shops[shopAt] ?? shops.shops[0]
  if (!shop) return
  const date = addDays(phoneToday(app.platform.clock.now()), -1) as BookingDay
  // Goes by the place asked for, not by the shop found: 2 falling back to the first shop still
  // means no size.
  const size = shopAt === 0 ? '750ML' : undefined
  const work = await app.get(SaleWorks).open({ shop, day: date, category: 'non_beer' }, size)
  if (!work.result) {
    // Plain text in place of pictures, enough to make two pages.
    const photos = [new Blob(['page 1']), new Blob(['page 2'])]
    const asked = { category: 'non_beer', date, photos, shopId: shop.id, shopName: shop.name, size } as const
    const { data } = await app.get(SmartSaleService).processSmartSale(asked)
    // Without data the work stays without a result, and the last line then opens nothing.
    if (data) work.take(data)
  }
  if (work.result) await open(smartSaleResultPage, { work })
}

export default function SmartSaleGallery() {
  const app = useApp()
  const date = phoneToday(app.platform.clock.now()) as BookingDay
  // The outer call, made while rendering, fixes the category and returns the handler; only the tap
  // opens the screen.
  const enter = (category: string) => () => open(aiSalesEntryScreen, { category, size: '750ML', date })
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Smart sale" testId="gallery-smart-sale" onTap={() => open(smartSaleScreen)} />
      <CustomButton label="AI sales entry: Whisky" testId="gallery-ai-entry" onTap={enter('Whisky')} />
      <CustomButton label="AI sales entry: Beer" testId="gallery-ai-beer" onTap={enter('Beer')} />
      <CustomButton label="Sale review" testId="gallery-sale-review" onTap={() => reviewSale(app, 0)} />
      <CustomButton label="Sale review, 120 rows" testId="gallery-long-review" onTap={() => reviewSale(app, 2)} />
    </main>
  )
}

/*
 * Puts up five buttons that open the sales summary in its different states, and two neighbouring
 * screens. A reading goes from the chosen shop through SmartSaleService to summariseReading; with
 * no shop at all, the sample rows take the same way through the parser, so nothing is sent. A sale
 * in the books is fetched by shop and day and handed to showSubmittedSales. Each tap starts anew,
 * as nothing is kept here between two of them.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { modernPOSScreen, modernSalesDashboard } from '#unopened/reports/sales-dashboard/screens.ts'
import { showSubmittedSales, summariseReading } from './screens.ts'

const RANGE = '750ml (Full)'
const DAYS_AGO = 9

/**
 * `more` is spread last, so it wins over the defaults: row(1, { opening_stock: 3, quantity: 5 })
 * has 3 in stock instead of 21 and sells 5 instead of 1, while its amount stays 620 * 1.
 */
const row = (at: number, more: object = {}) => ({
  product_id: `sample ${at}`,
  brand_name: `Old Fort ${at} - 750 ml`,
  quantity: at,
  image_rate: 620.5,
  amount: 620 * at,
  opening_stock: 20 + at,
  ...more,
})

/** For whoever isn't signed in: all that a row can say. */
const SAMPLE = {
  status: 'success',
  processing_details: { total_time_ms: 12_340 },
  validation: {
    total_sale_computed: 41,
    total_sale_written: 43,
    total_amount_computed: 25_420,
    total_amount_written: 26_660,
    issues: [{ severity: 'warn', message: 'The sheet counts 2 bottles more than its rows' }, { auto_fixed: true }],
  },
  extracted_items: [
    row(1, { opening_stock: 3, quantity: 5 }),
    row(2, {
      needs_review: true,
      review_reason: 'The name is half covered by a stamp',
      ocr_text: 'OLD FRT',
      alternative_matches: [
        { product_id: 'sample 9', brand_name: 'Silver Peacock 750 ml', price: 980, confidence: 0.8 },
      ],
    }),
    row(3, { cell_doubts: [{ field: 'sale', suggested: 8, human_text: '3 or 8?' }], voting_disagreement: true }),
    row(4, { source: 'addon-unresolved', field_confidence: { rate: 0.5, opening: 0.6 } }),
    row(5, { product_id: null, brand_name: 'Smudged' }),
  ],
}

/** A register of yesterday that is read at once. */
async function readSale(app: App, shopAt: number) {
  // The list is loaded when it is still empty; later taps use what is there.
  const shops = app.get(ShopSelectionProvider)
  if (shops.shops.length === 0) await shops.loadShops()
  // With two shops, index 2 finds nothing and falls back to the first one. Only an empty list
  // leaves `shop` undefined.
  const shop = shops.shops[shopAt] ?? shops.shops[0]
  const date = addDays(phoneToday(app.platform.clock.now()), -1) as BookingDay
  // The first button asks for one bottle size, the long one leaves the size open.
  const size = shopAt === 0 ? '750ML' : undefined
  const sale = { shopId: shop?.id ?? '', shopName: shop?.name ?? 'Main Road', day: date, category: 'non_beer', size }
  if (!shop) {
    const result = readSmartSaleResult(new JsonFields(SAMPLE))
    return summariseReading({ ...sale, result, jobId: 'sample' })
  }
  const photos = [new Blob(['page 1']), new Blob(['page 2'])]
  const asked = { category: 'non_beer', date, photos, shopId: shop.id, shopName: shop.name, size } as const
  // `data` is taken out as the result, and the rest of the answer is kept for the failure text.
  const { data: result, ...answer } = await app.get(SmartSaleService).processSmartSale(asked)
  // Without a result there are no rows to look at, so it ends before the summary opens.
  if (!result) return SnackbarHelper.showError(failureText(app.get(Bhasha), answer))
  const end = await summariseReading({ ...sale, result, jobId: result.saleRecordId ?? '' })
  // An end without a value stays silent.
  if (end) SnackbarHelper.showSuccess('Submitted')
}

/** The whisky of nine days ago. */
async function showSold(app: App) {
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  await ensureLoaded()
  // DAYS_AGO is negated, as addDays counts forwards: on the 20th this gives the 11th.
  const day = addDays(phoneToday(app.platform.clock.now()), -DAYS_AGO)
  // Without a selected shop no call is made, and the summary opens with an empty list.
  const found = selectedShop && (await salesOfDay(app.get(ApiClient), selectedShop.id, day))
  await showSubmittedSales({ kind: 'English', range: RANGE, records: found?.records ?? [] })
}

export default function SalesSummaryGallery() {
  const app = useApp()
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="A read sale" testId="gallery-read" onTap={() => readSale(app, 0)} />
      <CustomButton label="A read sale, 120 rows" testId="gallery-long" onTap={() => readSale(app, 2)} />
      <CustomButton label="A sale in the books" testId="gallery-sold" onTap={() => showSold(app)} />
      <CustomButton label="Sales dashboard" testId="gallery-dashboard" onTap={() => open(modernSalesDashboard)} />
      <CustomButton label="Counter" testId="gallery-counter" onTap={() => open(modernPOSScreen)} />
    </main>
  )
}

/*
 * A gallery page that opens the screens for photographed sale pages with sample data. One sample
 * is loaded when the page appears, and nothing but a waiting line is shown until it is there.
 * Every button then opens a screen with parts of that same sample, so the photos, rows and shop
 * name belong together. With a shop to ask for, loading sends a real request through the sale
 * service.
 */
import { observer } from 'mobx-react-lite'
import { scanQualityFeedback } from '#classic/features/papers/photo-quality/screens.ts'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { readPreflight } from '#data/papers/photo-quality/ImageQualityPreflight.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { readSmartSaleResult, type SmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { pageGridPreviewScreen, smartSaleImageReviewScreen } from './pageScreens.ts'

/**
 * `photos` are the loaded pictures themselves, while `result` still carries the addresses they
 * came from; the two review buttons use one or the other.
 */
interface Sample {
  readonly photos: readonly Blob[]
  readonly shopName: string
  readonly result: SmartSaleResult
}

/** Two pages of the signed-in person's first shop, read by the server; without anybody, a blank one. */
async function readSample(app: App): Promise<Sample> {
  // The list of shops must be loaded before its first entry is taken, or there would seem to be no
  // shop.
  const shops = app.get(ShopSelectionProvider)
  await shops.ensureLoaded()
  const [shop] = shops.shops
  // Without a shop the empty object leaves `result` undefined, so both cases meet in the check
  // below.
  const { data: result } = shop
    ? await app.get(SmartSaleService).processSmartSale({
        category: 'non_beer',
        date: businessToday(app.platform.clock.now()) as BookingDay,
        photos: [new Blob(['1']), new Blob(['2'])],
        shopId: shop.id,
        shopName: shop.name,
      })
    : {}
  // Reached without a shop and also when the service gave no data. The sample then has one page
  // and one row.
  if (!shop || !result) return { photos: [await blankPage()], shopName: 'Balaji Wines', result: nothingRead }
  // Loaded side by side, but kept in the order of the addresses, so photo 1 stays page 1. One
  // failing photo fails the whole sample.
  const photos = await Promise.all(result.imageUrls.map((url) => app.get(ReviewPhotoLoader).load(url)))
  return { photos, shopName: shop.name, result }
}

/**
 * Goes through the reader used for results of the service, so fields that are not given here are
 * filled in by the same rules.
 */
const nothingRead = readSmartSaleResult(new JsonFields({ extracted_items: [{ brand_name: 'Mayurgarh 750' }] }))

/**
 * Draws a JPEG of 600 by 800 pixels in memory, so no image file or network is needed.
 */
function blankPage(): Promise<Blob> {
  const canvas = new OffscreenCanvas(600, 800)
  canvas.getContext('2d')!.fillRect(80, 80, 440, 12)
  return canvas.convertToBlob({ type: 'image/jpeg' })
}

/** What is shown of the pages of a sale: their quality, their cells, and their rows on the photo. */
export default observer(function SalePagesGallery() {
  const sample = useLoad((app) => new Load(app, () => readSample(app)), []).value
  if (!sample) return <p>Reading two pages…</p>
  const { photos, shopName, result } = sample
  const day = '05 Mar 2026'
  // Shared by both review buttons, which differ only in where the pages come from: bytes at hand
  // or addresses to load.
  const rows = { rows: result.extractedItems, shopName, dateText: day }
  const { quality } = readPreflight({ blur: 60, brightness: 50 })
  // `as const` keeps the issue names literal instead of widening them to strings. The last button
  // spreads this and adds a low score and `severe`.
  const doubtful = { photo: photos[0]!, result: quality, overrideIssues: ['tooDark', 'tilted'] } as const
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton
        label="Page verification"
        onTap={async () => {
          // Waits until the screen is closed, then shows the answer it was closed with.
          const answer = await open(pageGridPreviewScreen, { images: photos, shopName, dateLabel: day })
          snack(`Answer: ${answer}`, { look: 'older' })
        }}
      />
      <CustomButton
        label="Review on image"
        onTap={() => open(smartSaleImageReviewScreen, { ...rows, pageBytes: photos, imageUrls: [] })}
      />
      <CustomButton
        label="Review from the server’s photos"
        onTap={() => open(smartSaleImageReviewScreen, { ...rows, pageBytes: [], imageUrls: result.imageUrls })}
      />
      <CustomButton label="A doubtful photo" onTap={() => open(scanQualityFeedback, doubtful)} />
      <CustomButton
        label="An unclear photo"
        onTap={() => open(scanQualityFeedback, { ...doubtful, overrideScore: 12, severe: true })}
      />
    </main>
  )
})

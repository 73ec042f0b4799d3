import type { App } from '#core/App.ts'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import type { Size } from '#core/photos/photoPlace.ts'
import { ReviewPhotoFailure } from '#core/photos/photoUrl.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { type PageGrid, readPageGrid } from '#data/sales/smart-sale/pageGrid.ts'
import { SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import type { ImageReviewInput } from './pageScreens.ts'

const LONG_SIDE = 2048

interface SentPage {
  /** undefined where the server has nothing to say. */
  readonly grid: PageGrid | undefined
  /** Of the photo that was sent: the grid tells its places in these pixels. */
  readonly size: Size | undefined
}

/** One page after the other: each is a whole photo on its way. */
export async function loadGrids(app: App, photos: readonly Blob[]): Promise<SentPage[]> {
  const pages: SentPage[] = []
  for (const photo of photos) {
    const info = await probePhoto(photo)
    const isReady = info && (info.orientation ?? 1) === 1 && Math.max(info.width, info.height) <= LONG_SIDE
    // As it was read: a camera's own photo would take a village's line minutes.
    const sent = isReady ? photo : await pageForReading(app.get(PhotoWorker), photo)
    const json = await app.get(SmartSaleService).getPageGrid(sent, `page_${pages.length + 1}.jpg`)
    pages.push({ grid: json && readPageGrid(json), size: await sizeOf(sent) })
  }
  return pages
}

async function sizeOf(photo: Blob): Promise<Size | undefined> {
  const info = await probePhoto(photo)
  return info && displaySize(info)
}

export interface ReviewedPage extends SentPage {
  readonly number: number
  readonly photo: Blob
}

export async function loadReviewedPages(
  app: App,
  { pageBytes, imageUrls }: Pick<ImageReviewInput, 'pageBytes' | 'imageUrls'>,
): Promise<readonly ReviewedPage[] | ApiResponse<never>> {
  try {
    const loader = app.get(ReviewPhotoLoader)
    const photos = pageBytes.length > 0 ? pageBytes : await Promise.all(imageUrls.map((url) => loader.load(url)))
    const pages = await loadGrids(app, photos)
    return pages.map((page, at) => ({ ...page, number: at + 1, photo: photos[at]! }))
  } catch (error) {
    const statusCode = error instanceof ReviewPhotoFailure ? error.status : undefined
    return new ApiResponse<never>({ success: false, statusCode })
  }
}

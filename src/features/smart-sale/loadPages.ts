/*
 * Gathers what is needed to show the photographed pages beside the rows: the photo, its size as
 * displayed and the grid the server found on it. Photos come from memory or are loaded by address,
 * then grids and sizes are fetched and joined by position. A failure on the way becomes an
 * `ApiResponse`, so callers must tell that from the list of pages.
 */
import type { App } from '#core/App.ts'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import type { Size } from '#core/photos/photoPlace.ts'
import { ReviewPhotoFailure } from '#core/photos/photoUrl.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { statusText } from '#core/server/errorWords.ts'
import { type PageGrid, readPageGrid } from '#data/smart-sale/pageGrid.ts'
import { SmartSaleService } from '#data/smart-sale/SmartSaleService.ts'
import type { ImageReviewInput } from './pageScreens.ts'

/** One page after the other: each is a whole photo on its way. undefined where the server has nothing to say. */
export async function loadGrids(app: App, photos: readonly Blob[]): Promise<(PageGrid | undefined)[]> {
  const grids: (PageGrid | undefined)[] = []
  for (const photo of photos) {
    // The count of grids so far gives the name: none yet means `page_1.jpg`.
    const json = await app.get(SmartSaleService).getPageGrid(photo, `page_${grids.length + 1}.jpg`)
    // A missing grid is pushed too. Left out, it would shift the later grids onto the wrong
    // photos.
    grids.push(json && readPageGrid(json))
  }
  return grids
}

export interface ReviewedPage {
  readonly number: number
  readonly photo: Blob
  readonly size: Size | undefined
  readonly grid: PageGrid | undefined
}

export async function loadReviewedPages(
  app: App,
  { pageBytes, imageUrls }: Pick<ImageReviewInput, 'pageBytes' | 'imageUrls'>,
): Promise<readonly ReviewedPage[] | ApiResponse<never>> {
  try {
    const loader = app.get(ReviewPhotoLoader)
    // Bytes at hand win, and the addresses are used only when there are none. One photo that fails
    // to load fails them all.
    const photos = pageBytes.length > 0 ? pageBytes : await Promise.all(imageUrls.map((url) => loader.load(url)))
    const grids = await loadGrids(app, photos)
    const infos = await Promise.all(photos.map(probePhoto))
    return photos.map((photo, at) => ({
      number: at + 1,
      photo,
      size: infos[at] && displaySize(infos[at]),
      grid: grids[at],
    }))
  } catch (error) {
    // Only a photo failure carries a status; anything else thrown is worded as status 0.
    const status = error instanceof ReviewPhotoFailure ? error.status : undefined
    return ApiResponse.failure(`Could not load page images: ${statusText(status ?? 0)}`)
  }
}

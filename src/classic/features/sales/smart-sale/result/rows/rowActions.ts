/*
 * Two actions that RowCard starts from a tap or a long press: naming a product and looking at the
 * photo of a row. Both take the state and the row's index, and end with an error message when
 * there is nothing to work on.
 */
import { renameShortcutSheet } from '#classic/features/sales/sale-review/screens.ts'
import { openTakenPhotos } from '#classic/kit/photos/openTakenPhotos.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { open } from '#kit/stack/open.tsx'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'

/** Gives the row's product the name by which the shop knows it. */
export async function renameLabel(state: ResultState, at: number): Promise<void> {
  // Labels are kept by product, not by row, so a row without a product can't be given one.
  const productId = state.productIdOf(at)
  if (!productId) return SnackbarHelper.showError(state.texts.of(saleResultTexts).noProductYet)
  const label = await open(renameShortcutSheet, {
    productId,
    name: state.labelOf(at),
    savedLabel: state.labels.get(productId),
  })
  // An empty answer from the sheet leaves the saved label as it is.
  if (label) state.rename(productId, label)
}

/** The page on which the row was read. */
export async function showSource(app: App, state: ResultState, at: number): Promise<void> {
  const { noSourcePhoto, pageAndRow } = state.texts.of(saleResultTexts)
  const { extractedItems, imageUrls } = state.result
  const { pageNumber = 1, rowNumber } = extractedItems[at]!
  // The result's own images come first; the pages held in the state count when it has none. The
  // choice of viewer below follows the same order, so count and photos belong together.
  const count = imageUrls.length || state.pages.length
  if (count === 0) return SnackbarHelper.showError(noSourcePhoto)
  // Page numbers start at 1 and the viewer at 0. The number is clamped to the photos at hand: page
  // 5 of 3 opens index 2, and page 0 opens index 0.
  const viewer = {
    at: Math.min(count, Math.max(1, pageNumber)) - 1,
    title: (page: number, pages: number) => pageAndRow(page + 1, pages, `${rowNumber ?? '?'}`),
    maxZoom: 5,
  }
  if (imageUrls.length > 0) await openPhotos({ ...viewer, photos: imageUrls })
  else await openTakenPhotos(app, state.pages, viewer)
}

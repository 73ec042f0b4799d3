import { renameShortcutSheet } from '#classic/features/sales/sale-review/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { open } from '#kit/stack/open.tsx'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'

/** Gives the row's product the name by which the shop knows it. */
export async function renameLabel(state: ResultState, at: number): Promise<void> {
  const productId = state.productIdOf(at)
  if (!productId) return SnackbarHelper.showError(state.texts.of(saleResultTexts).noProductYet)
  const label = await open(renameShortcutSheet, {
    productId,
    name: state.labelOf(at),
    savedLabel: state.labels.get(productId),
  })
  if (label) state.rename(productId, label)
}

/** The page on which the row was read. */
export async function showSource(state: ResultState, at: number): Promise<void> {
  const { noSourcePhoto, pageAndRow } = state.texts.of(saleResultTexts)
  const { extractedItems, imageUrls } = state.result
  const { pageNumber = 1, rowNumber } = extractedItems[at]!
  if (imageUrls.length === 0) return SnackbarHelper.showError(noSourcePhoto)
  await openPhotos({
    photos: imageUrls,
    at: Math.min(imageUrls.length, Math.max(1, pageNumber)) - 1,
    title: (page, count) => pageAndRow(page + 1, count, `${rowNumber ?? '?'}`),
    maxZoom: 5,
  })
}

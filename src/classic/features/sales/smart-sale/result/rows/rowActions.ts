import { renameShortcutSheet } from '#classic/features/sales/sale-review/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { open } from '#kit/stack/open.tsx'
import type { ResultState } from '../ResultState.ts'

/** Gives the row's product the name by which the shop knows it. */
export async function renameLabel(state: ResultState, at: number): Promise<void> {
  const productId = state.productIdOf(at)
  if (!productId) return SnackbarHelper.showError('No product matched yet — pick one first.')
  const label = await open(renameShortcutSheet, {
    productId,
    name: state.labelOf(at),
    savedLabel: state.labels.get(productId),
  })
  if (label) state.rename(productId, label)
}

/** The page on which the row was read. */
export async function showSource(state: ResultState, at: number): Promise<void> {
  const { extractedItems, imageUrls } = state.result
  const { pageNumber = 1, rowNumber } = extractedItems[at]!
  if (imageUrls.length === 0) return SnackbarHelper.showError('Source image not available')
  await openPhotos({
    photos: imageUrls,
    at: Math.min(imageUrls.length, Math.max(1, pageNumber)) - 1,
    title: (page, count) => `Page ${page + 1} of ${count} · row ${rowNumber ?? '?'}`,
    maxZoom: 5,
  })
}

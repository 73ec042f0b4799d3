import type { StockPurchase } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'

/** The photos of its bill, each once. */
export const photosOf = ({ receiptImageUrl = '', receiptImages }: StockPurchase): readonly string[] => [
  ...new Set([receiptImageUrl, ...receiptImages].filter((url) => url.trim() !== '')),
]

export const viewReceipt = (photos: readonly string[]) =>
  openPhotos({
    photos,
    ...photoKinds.receiptPreview,
    title: 'Receipt',
    resetZoom: 'Reset zoom',
    fault: { photoNotLoaded: 'Failed to load', back: 'Back' },
  })

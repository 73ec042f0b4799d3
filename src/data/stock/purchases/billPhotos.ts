import type { App } from '#core/App.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'

const QUALITY = 85

/** A page of the bill, or of its gate pass. */
export interface BillPhoto {
  readonly photo: Blob
  /** On the server, once it is there. */
  address?: string | undefined
}

/** Brings those to the server that aren't there yet. Answers how many didn't arrive; the others needn't go again. */
export async function uploadBill(
  app: App,
  photos: readonly BillPhoto[],
  onUpload: (count: number) => void = () => {},
): Promise<number> {
  const open = photos.filter(({ address }) => !address)
  if (open.length === 0) return 0
  onUpload(open.length)
  const files: File[] = []
  for (const { photo } of open) {
    const isPdf = photo.type === 'application/pdf'
    const page = isPdf ? photo : await pageForReading(app.get(PhotoWorker), photo, QUALITY)
    files.push(new File([page], isPdf ? 'bill.pdf' : 'bill.jpg', { type: page.type }))
  }
  const addresses = await app.get(StockPurchaseService).uploadReceiptImages(files)
  for (const [at, photo] of open.entries()) photo.address = addresses[at]
  return addresses.filter((address) => !address).length
}

import type { App } from '#core/App.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import type { CreateStockPurchaseRequest } from './newPurchase.ts'
import type { StockPurchase } from './StockPurchase.ts'
import { type PurchaseSave, StockPurchaseProvider } from './StockPurchaseProvider.ts'
import { StockPurchaseService } from './StockPurchaseService.ts'

const QUALITY = 85

/** A page of the bill, or of its gate pass. */
export interface BillPhoto {
  readonly photo: Blob
  /** On the server, once it is there. */
  address?: string | undefined
}

interface Bill {
  readonly photos?: readonly BillPhoto[]
  /** Called before the photos go, with how many there are, and with 0 once all are there. */
  readonly onUpload?: (count: number) => void
  /** false: nobody waits for it any more, and no purchase is sent. */
  readonly isWanted?: () => boolean
}

interface Sent {
  readonly end?: Awaited<ReturnType<PurchaseSave['save']>>
  /** As the server has it, where that can be read. */
  readonly purchase?: StockPurchase | undefined
  /** So many photos didn't arrive, and so nothing was entered. */
  readonly missing?: number
}

/** Brings one delivery into the books: first the photos of its bill, then the purchase, each once. */
export async function sendPurchase(
  app: App,
  sure: PurchaseSave,
  request: CreateStockPurchaseRequest,
  { photos = [], onUpload, isWanted = () => true }: Bill = {},
): Promise<Sent> {
  const open = photos.filter(({ address }) => !address)
  // What may have arrived goes out as it was.
  if (open.length > 0 && !sure.saving.locked) {
    onUpload?.(open.length)
    const missing = await upload(app, open)
    if (missing > 0) return { missing }
    onUpload?.(0)
  }
  if (!isWanted()) return {}
  const receiptImages = photos.flatMap(({ address }) => address ?? [])
  return app.get(StockPurchaseProvider).submitPurchaseRequest(sure, { ...request, receiptImages })
}

/** Answers how many didn't arrive. The others needn't go again. */
async function upload(app: App, photos: readonly BillPhoto[]): Promise<number> {
  const files: File[] = []
  for (const { photo } of photos) {
    const isPdf = photo.type === 'application/pdf'
    const page = isPdf ? photo : await pageForReading(app.get(PhotoWorker), photo, QUALITY)
    files.push(new File([page], isPdf ? 'bill.pdf' : 'bill.jpg', { type: page.type }))
  }
  const addresses = await app.get(StockPurchaseService).uploadReceiptImages(files)
  for (const [at, photo] of photos.entries()) photo.address = addresses[at]
  return addresses.filter((address) => !address).length
}

import type { App } from '#core/App.ts'
import { asText } from '#core/json/convert.ts'
import { isJsonObject, type JsonFields, type JsonObject, objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { type AIValidationResult, PENDING_VALIDATION, parseAiValidationResult } from './AIValidationResult.ts'

const PATH = '/api/sales/daily-sales'
const PHOTO_QUALITY = 85
const BETWEEN_PHOTOS_MS = 1100
const BEFORE_REPEAT_MS = 2000

const readRecord = objectOf(readDailySalesRecord)

/** `body` is that of `saleBody`. Only `writeDailySale` sends it: who sends by himself sells a day twice. */
export const createSale = (server: ApiClient, body: JsonObject, id: EntryId) =>
  server.post(PATH, { body: withRequestId(body, id), read: readRecord })
export const updateSale = (server: ApiClient, sheet: string, body: JsonObject, id: EntryId) =>
  server.put(apiPath`/api/sales/daily-sales/${sheet}`, { body: withRequestId(body, id), read: readRecord })

export const approveSale = (server: ApiClient, sheet: string, id: EntryId) =>
  server.post(apiPath`/api/sales/daily-sales/${sheet}/approve`, { body: withRequestId({}, id), read: readRecord })
export const rejectSale = (server: ApiClient, sheet: string, reason: string, id: EntryId, path = PATH) =>
  server.post(path + apiPath`/${sheet}/reject`, { body: withRequestId({ reason }, id) })

/** How the sale compares with its pages. One that wasn't compared yet is pending. */
export async function saleValidation(server: ApiClient, id: string): Promise<ApiResponse<AIValidationResult>> {
  const read = objectOf(parseAiValidationResult)
  const answer = await server.get(apiPath`/api/sales/daily-sales/${id}/validation`, { read })
  return answer.statusCode === 404 ? ApiResponse.done(PENDING_VALIDATION) : answer
}

export interface BatchValidationItem {
  readonly productId: string
  readonly quantity: number
}

export type ProductValidationResult = Readonly<ReturnType<typeof readValidation>>

const readValidation = (result: JsonFields) => ({
  productId: result.text('product_id') ?? '',
  productName: result.text('product_name') ?? '',
  isValid: result.flag('is_valid') ?? false,
  requestedQuantity: result.integer('requested_quantity') ?? 0,
  availableStock: result.integer('available_stock') ?? 0,
  errorMessage: result.text('error_message'),
})

/** Whether the shop has what is to be sold. */
export const validateStock = (server: ApiClient, shopId: string, items: readonly BatchValidationItem[]) =>
  server.post('/api/sales/products/validate-batch', {
    body: { shop_id: shopId, items: items.map(({ productId, quantity }) => ({ product_id: productId, quantity })) },
    read: objectOf((answer: JsonFields) => ({
      results: answer.list('results', readValidation),
      isValid: answer.flag('is_valid') ?? false,
      validCount: answer.integer('valid_count') ?? 0,
      invalidCount: answer.integer('invalid_count') ?? 0,
    })),
  })

/** Takes an approval back. Both codes come from `requestRevertOtp`. */
export const revertDailySale = (server: ApiClient, sheet: string, { email, phone, reason }: RevertProof, id: EntryId) =>
  server.post(apiPath`/api/sales/daily-sales/${sheet}/revert`, {
    body: withRequestId({ email_otp: email, phone_otp: phone, reason }, id),
  })

export interface RevertProof {
  /** The code that came by mail, and the one by SMS. */
  readonly email: string
  readonly phone: string
  readonly reason: string
}

/** How many sales wait, and what today's come to; undefined for what the server doesn't tell. */
export const saleStatusCounts = (server: ApiClient, shopId?: string) =>
  server.get('/api/sales/dashboard/summary', {
    query: shopId ? { shop_id: shopId } : {},
    read: objectOf((answer: JsonFields) => {
      const today = answer.object('todays_sales', (day) => day)
      return {
        pendingSales: answer.anyWhole('pending_sales') ?? today?.anyWhole('pending_sales'),
        totalSales: today?.anyWhole('total_sales'),
        totalAmount: today?.anyNumber('total_amount'),
      }
    }),
  })

const uploadSaleImage = (server: ApiClient, photo: Blob) =>
  server.uploadFile(`${PATH}/upload-image`, new File([photo], 'bill.jpg', { type: photo.type || 'image/jpeg' }), {
    fileFieldName: 'images',
    read: addressIn,
  })

function addressIn(json: unknown): string | undefined {
  const answer: JsonObject = isJsonObject(json) ? json : {}
  const first = Array.isArray(answer.image_urls) ? answer.image_urls[0] : undefined
  return [first, answer.image_url, answer.url, answer.file_url].map(asText).find(Boolean)
}

interface UploadLook {
  /** Called before each photo, from 1 on. */
  readonly onStep?: (at: number, of: number) => void
  readonly isWanted?: () => boolean
}

/**
 * Photos of the bill, one after another: the server names them by the second. Answers an address for each; undefined
 * for those that didn't arrive.
 */
export async function uploadSaleImages(app: App, photos: readonly Blob[], { onStep, isWanted }: UploadLook = {}) {
  const [server, worker, { clock }] = [app.get(ApiClient), app.get(PhotoWorker), app.platform]
  const addresses: (string | undefined)[] = []
  for (const [at, photo] of photos.entries()) {
    if (at > 0) await clock.wait(BETWEEN_PHOTOS_MS)
    if (isWanted?.() === false) break
    onStep?.(at + 1, photos.length)
    const page = await pageForReading(worker, photo, PHOTO_QUALITY)
    const upload = async () => (await uploadSaleImage(server, page)).data
    let address = await upload()
    if (address && addresses.includes(address)) {
      // Two photos in one second have got one name, and the first is lost.
      await clock.wait(BEFORE_REPEAT_MS)
      address = (await upload()) ?? address
    }
    addresses.push(address)
  }
  return addresses
}

import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { stockRegisterErrorText } from '#core/server/stockRegisterErrorText.ts'

// Apart from `SmartStockService`: the home asks for a shop's state, and needs nothing of this.

/** The front label has the brand's name, the back one the printed price. */
export type LabelFace = 'front' | 'back'

export interface LabelPhoto {
  readonly productId: string
  readonly shopId: string
  readonly face: LabelFace
  readonly photo: Blob
  /** As which product it was taken; the server compares. */
  readonly name: string
  readonly size?: string | undefined
  readonly batchId?: string | undefined
}

/** What the server makes of a label's photo. The product has it from now on, also when it doesn't agree. */
export type BrandVerifyResult = Readonly<ReturnType<typeof readBrandVerifyResult>>
const readBrandVerifyResult = (json: JsonFields) => ({
  canonicalName: json.anyText('canonical_name') ?? '',
  masterBrandId: json.anyText('master_brand_id') || undefined,
  size: json.anyText('size') ?? '',
  hasAgreed: json.isTrue('gemini_agreed'),
  confidence: json.anyNumber('confidence') ?? 0,
  /** Why it doesn't agree; may be empty. */
  reason: json.anyText('reason') ?? '',
  isKnown: json.isTrue('cache_hit'),
  photoUrl: json.anyText('photo_url') ?? '',
  verifiedViaImage: json.isTrue('verified_via_image'),
  /** In rupees, as the back label says it; 0 when it couldn't be read. */
  extractedMrp: json.anyNumber('extracted_mrp') ?? 0,
  autoApplied: json.isTrue('auto_applied'),
  /** It waits for somebody's approval. */
  queued: json.isTrue('queued'),
  changeRequestId: json.anyText('change_request_id') ?? '',
})

const TYPES: Readonly<Record<string, string>> = { 'image/png': 'png', 'image/webp': 'webp' }

/** Gives a product the photo of one of its labels. The same photo sent twice changes nothing. */
export async function verifyProduct(app: App, label: LabelPhoto): Promise<ApiResponse<BrandVerifyResult>> {
  const { productId, shopId, face, photo, name, size, batchId } = label
  const form = new FormData()
  form.append('shop_id', shopId)
  form.append('face', face)
  if (name) form.append('ocr_text', name)
  if (size) form.append('ocr_size', size)
  if (batchId) form.append('batch_id', batchId)
  const ending = TYPES[photo.type] ?? 'jpg'
  const data = photo.slice(0, photo.size, ending === 'jpg' ? 'image/jpeg' : photo.type)
  form.append('photo', data, `${face}.${ending}`)
  const path = apiPath`/api/inventory/products/${productId}/verify-photo`
  const reply = await app
    .get(ServerTransport)
    .send({ method: 'POST', path, form, tenant: 'needed', headSeconds: 40, once: true })
  if (!reply.answered) {
    const { reason, detail, mayHaveArrived } = reply
    const isUnknown = reason === 'signedOut' || reason === 'noTenant'
    const message = isUnknown ? detail : `Verification failed: ${detail}`
    return new ApiResponse({ success: false, message, mayHaveArrived })
  }
  const { status: statusCode, text, json } = reply
  if (statusCode !== 200) {
    return new ApiResponse({ success: false, statusCode, message: stockRegisterErrorText(statusCode, text) })
  }
  try {
    return new ApiResponse({ success: true, statusCode, data: readBrandVerifyResult(new JsonFields(json)) })
  } catch (error) {
    AppLogger.error('verifyProduct failed', error)
    return new ApiResponse({ success: false, statusCode, message: 'Verification failed: the answer can’t be read' })
  }
}

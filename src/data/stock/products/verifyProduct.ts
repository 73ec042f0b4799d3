import type { App } from '#core/App.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'

// Apart from `SmartStockService`: the home asks for a shop's state, and needs nothing of this.

/** The front label has the brand's name, the back one the printed price. */
export type LabelFace = 'front' | 'back'

interface LabelPhoto {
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
export function verifyProduct(app: App, label: LabelPhoto): Promise<ApiResponse<BrandVerifyResult>> {
  const { productId, shopId, face, photo, name, size, batchId } = label
  const path = apiPath`/api/inventory/products/${productId}/verify-photo`
  const about = { ocr_text: name, ocr_size: size, batch_id: batchId }
  return sendLabel(app, { path, fields: { shop_id: shopId, face, ...about }, face, photo, headSeconds: 40 })
}

interface LabelCall {
  readonly path: string
  /** In this order; those without a value are left out. */
  readonly fields: Readonly<Record<string, string | undefined>>
  readonly face: LabelFace
  readonly photo: Blob
  readonly headSeconds: number
}

/** Has a label's photo read, whatever it is the label of. */
export async function sendLabel(app: App, call: LabelCall): Promise<ApiResponse<BrandVerifyResult>> {
  const { path, fields, face, photo, headSeconds } = call
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) if (value) form.append(name, value)
  const ending = TYPES[photo.type] ?? 'jpg'
  const data = photo.slice(0, photo.size, ending === 'jpg' ? 'image/jpeg' : photo.type)
  form.append('photo', data, `${face}.${ending}`)
  const request = { method: 'POST', path, form, headSeconds, once: true } as const
  return serviceCall(app.get(ServerTransport), request, { read: objectOf(readBrandVerifyResult), whole: true })
}

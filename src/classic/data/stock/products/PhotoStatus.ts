/*
 * Asks which products of a shop still lack a front or back photo of their label. The reply is
 * sorted in order: none at all, a status other than 200, then a body that may or may not be
 * readable. Each case ends in an `ApiResponse`, so the caller needs to look only at that.
 */
import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { stockRegisterErrorText } from '#core/server/stockRegisterErrorText.ts'

/** Whose labels must be photographed before something may be bought. */
export type PhotoStatusResult = Readonly<ReturnType<typeof readPhotoStatus>>
export type PhotoStatusProduct = PhotoStatusResult['products'][number]

/**
 * `PhotoStatusResult` is derived from this reader. `incomplete` and `isComplete` are read
 * separately, neither worked out from the other or from the list; when missing they become 0 and
 * whatever `isTrue` makes of an absent flag.
 */
const readPhotoStatus = (json: JsonFields) => ({
  products: json.list(
    'products',
    (one) => ({
      id: one.anyText('product_id') ?? '',
      name: one.anyText('name') ?? '',
      size: one.anyText('size') ?? '',
      missingFront: one.isTrue('missing_front'),
      missingBack: one.isTrue('missing_back'),
    }),
    'skip',
  ),
  incomplete: json.anyWhole('incomplete') ?? 0,
  isComplete: json.isTrue('is_complete'),
})

/** `category`: "Beer" or "non-beer"; "" for everything. */
export async function getPhotoStatus(
  app: App,
  category: string,
  shopId: string,
): Promise<ApiResponse<PhotoStatusResult>> {
  // After trimming, an empty category adds no key to the query, because spreading an empty string
  // adds nothing. "Beer " is sent as "Beer".
  const wanted = category.trim()
  const reply = await app.get(ServerTransport).send({
    method: 'GET',
    path: '/api/inventory/products/photo-status',
    query: { shop_id: shopId, ...(wanted && { category: wanted }) },
    tenant: 'needed',
    headSeconds: 20,
  })
  const failure = (message: string, statusCode?: number) =>
    new ApiResponse<PhotoStatusResult>({ success: false, message, statusCode })
  if (!reply.answered) {
    // These two reasons concern the user's session, not the photos, so their text stands without
    // the prefix.
    const isUnknown = reply.reason === 'signedOut' || reply.reason === 'noTenant'
    return failure(isUnknown ? reply.detail : `Failed to load photo status: ${reply.detail}`)
  }
  const { status: statusCode, text, json } = reply
  if (statusCode !== 200) return failure(stockRegisterErrorText(statusCode, text), statusCode)
  try {
    return new ApiResponse({ success: true, statusCode, data: readPhotoStatus(new JsonFields(json)) })
  } catch (error) {
    AppLogger.error('getPhotoStatus failed', error)
    // Keeps the status, so this failure can carry 200: the server did answer, but not in a form
    // that can be read.
    return failure('Failed to load photo status: the answer can’t be read', statusCode)
  }
}

/*
 * Asks the server, with a single GET, which label photos a shop's products still lack, front or
 * back, and turns the answer into plain values that fall back to "" or 0 where a text or a count
 * is absent.
 */
import type { App } from '#core/App.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'

/** Whose labels must be photographed before something may be bought. */
export type PhotoStatusResult = Readonly<ReturnType<typeof readPhotoStatus>>
export type PhotoStatusProduct = PhotoStatusResult['products'][number]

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
export function getPhotoStatus(app: App, category: string, shopId: string): Promise<ApiResponse<PhotoStatusResult>> {
  const wanted = category.trim()
  const path = '/api/inventory/products/photo-status'
  // Blank text trims to "", which spreads nothing, so the query then holds `shop_id` alone; " Beer
  // " is sent as category Beer.
  const query = { shop_id: shopId, ...(wanted && { category: wanted }) }
  return serviceCall(
    app.get(ServerTransport),
    { method: 'GET', path, query, headSeconds: 20 },
    { read: objectOf(readPhotoStatus), whole: true },
  )
}

import type { App } from '#core/App.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'

/** One size of a brand in the catalogue of all brands. */
export type MasterBrand = Readonly<ReturnType<typeof readMasterBrand>>

const readMasterBrand = (json: JsonFields) => ({
  brandId: json.anyText('brand_id') ?? '',
  variantId: json.anyText('variant_id') ?? '',
  brandName: json.anyText('brand_name') ?? '',
  displayName: json.anyText('display_name') ?? '',
  boldStart: json.anyWhole('display_name_bold_start'),
  boldLength: json.anyWhole('display_name_bold_length'),
  size: json.anyText('size') ?? '',
  /** In rupees; undefined when nobody knows it. */
  mrp: json.anyNumber('mrp') || undefined,
  /** How sure the server is, up to 1. */
  confidence: json.anyNumber('confidence') ?? 0,
})

export const masterNameOf = ({ displayName, brandName }: MasterBrand): string => displayName.trim() || brandName.trim()

interface MasterBrandQuery {
  readonly limit: number
  readonly size?: string | undefined
  readonly categoryId?: string | undefined
}

/** Without a text the popular brands come. A search that failed is no search that found nothing: look at `success`. */
export function searchMasterBrands(
  app: App,
  text: string,
  { limit, size, categoryId }: MasterBrandQuery,
): Promise<ApiResponse<MasterBrand[]>> {
  const query = {
    q: text,
    limit: String(limit),
    ...(size && { size }),
    ...(categoryId && { category_id: categoryId }),
  }
  return serviceCall(
    app.get(ServerTransport),
    { method: 'GET', path: '/api/inventory/master-brands/search', query, headSeconds: 10 },
    { read: objectOf((json) => json.list('results', readMasterBrand, 'skip')), whole: true },
  )
}

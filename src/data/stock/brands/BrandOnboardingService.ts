import { InApp } from '#core/InApp.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readBrandMetadata } from './BrandMetadata.ts'
import { type OnboardingResult, readOnboardingResult, readSaasBrands } from './SaasBrand.ts'

export interface ChosenBrands {
  readonly brandIds: readonly string[]
  /** The sizes: by these the server goes. */
  readonly variantIds: readonly string[]
  /** Missing for the whole firm. */
  readonly shopId?: string | undefined
  /** Bottles by size. */
  readonly initialStocks?: Readonly<Record<string, number>>
}

const PATH = '/api/inventory/saas-brands'

/** The catalogue of brands, and how a shop takes some of it. */
export class BrandOnboardingService extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #session = this.app.session

  /** What is in the shop already is told of this one, or of the whole firm. */
  getAvailableBrands = (shopId?: string) =>
    this.#server.get(`${PATH}/available`, { ...(shopId && { query: { shop_id: shopId } }), read: readSaasBrands })

  /** By what an own brand is entered. */
  getBrandMetadata = () => this.#server.get(`${PATH}/metadata`, { read: objectOf(readBrandMetadata) })

  async onboardBrands(chosen: ChosenBrands, id: EntryId): Promise<ApiResponse<OnboardingResult>> {
    const { brandIds, variantIds, shopId, initialStocks } = chosen
    const tenantId = this.#session.getTenantId()
    if (!tenantId) return ApiResponse.notSent()
    const stocked = Object.entries(initialStocks ?? {}).filter(([, bottles]) => bottles > 0)
    const body = {
      brand_ids: brandIds,
      variant_ids: variantIds,
      tenant_id: tenantId,
      ...(shopId && { shop_id: shopId }),
      ...(stocked.length > 0 && {
        brand_variants: stocked.map(([id, bottles]) => ({ saas_brand_variant_id: id, initial_stock: bottles })),
      }),
    }
    return this.#server.post(`${PATH}/onboard`, { body: withRequestId(body, id), read: objectOf(readOnboardingResult) })
  }
}

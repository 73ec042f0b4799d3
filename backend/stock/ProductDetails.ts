import type { World } from '../World.ts'

/** As a product's JSON says it. Amounts in rupees. */
export interface Details {
  readonly description?: string
  readonly barcode?: string
  readonly sku?: string
  readonly alcohol_content?: number
  readonly cost_price?: number
  readonly duty_fee?: number
  readonly total_cost?: number
  readonly selling_price?: number
  readonly image_url?: string
  readonly is_active?: boolean
  readonly subcategory_id?: string | null
}

/** What somebody has entered about a firm's products, in place of what the demo says of each. */
export class ProductDetails {
  private readonly all = new Map<string, Details>()

  constructor(world: World) {
    world.shows('product_details', () => Object.fromEntries(this.all))
  }

  of = (tenantId: string, productId: string): Details | undefined => this.all.get(`${tenantId} ${productId}`)

  keep(tenantId: string, productId: string, details: Details): void {
    this.all.set(`${tenantId} ${productId}`, { ...this.of(tenantId, productId), ...details })
  }
}

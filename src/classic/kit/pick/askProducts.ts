import type { App } from '#core/App.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { type ProductQuery, ProductService } from '#data/stock/products/ProductService.ts'

/** A picker's search on the server. Whoever doesn't see that it failed adds a product that exists. */
export async function askProducts(app: App, query: ProductQuery): Promise<readonly Product[] | ApiResponse> {
  const answer = await app.get(ProductService).getProducts(query)
  return answer.data?.products ?? answer
}

/** All but the highest leave a strip of the page in sight; it doesn't shrink with the rows that are found. */
export const productSheetShape = { heights: [0.5, 0.85, 0.95], start: 1, maxWidth: 560, padding: '0' }

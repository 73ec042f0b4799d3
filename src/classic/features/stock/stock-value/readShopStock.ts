import type { App } from '#core/App.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Product, ProductsResponse } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { type StockSum, stockByBrand } from './stockByBrand.ts'

const PAGE = 200
const MOST_PAGES = 20

export interface ShopStock extends StockSum {
  /** Without them the figures are those of the product list. */
  readonly hasStock: boolean
}

/**
 * All products that are still sold, and their bottles. A page that can't be had makes it all fail. For printed prices
 * alone `productMrps` is enough.
 */
export async function readShopStock(app: Pick<App, 'get'>, shopId: string): Promise<ShopStock | ApiResponse<never>> {
  const service = app.get(ProductService)
  const asked = service.getStock(shopId)
  const products: Product[] = []
  for (let page = 1; page <= MOST_PAGES; page++) {
    const answer = await service.getProducts({ shopId, isActive: true, limit: PAGE, page })
    if (!answer.success || !answer.data) return failed(answer)
    products.push(...answer.data.products)
    if (answer.data.products.length === 0 || products.length >= answer.data.total) break
  }
  const { success, data = [] } = await asked
  const stock = new Map(data.map((one) => [one.productId, one]))
  // A product that has moved on to the next page between two calls is there twice.
  const once = new Map(products.map((product) => [product.id, product]))
  return { ...stockByBrand([...once.values()], stock), hasStock: success }
}

/** For an answer that holds no page, too, though it says that all went well. */
const failed = (answer: ApiResponse<ProductsResponse>) => answer as ApiResponse<never>

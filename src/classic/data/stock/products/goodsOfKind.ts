/*
 * Splits the sizes a shop has in stock into beer and the rest. Beer is asked for directly, by the
 * ids of the beer categories. The rest is the whole shop minus the beer, so goods without a
 * category are still counted in it. The category ids have to be known before the beer sizes can be
 * requested.
 */
import { kindOf, type SaleKind } from '#classic/data/sales/sales/saleSizes.ts'
import type { App } from '#core/App.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { SizeWithCount } from './Product.ts'
import { ProductService } from './ProductService.ts'

/**
 * The categories of beer, by their ids: some shops keep strong beer apart. Everything else is the other kind, also what
 * nobody has put into a category yet.
 */
export async function beerCategoryIds(app: App, shopId: string): Promise<ApiResponse<string[]>> {
  const answer = await app.get(ProductService).getCategories(shopId)
  const ids = answer.data?.filter(({ name }) => kindOf(name) === 'Beer').map(({ id }) => id)
  return new ApiResponse({ ...answer, data: ids })
}

export async function sizesOfKind(app: App, shopId: string, kind: SaleKind): Promise<ApiResponse<SizeWithCount[]>> {
  const { getAvailableSizes } = app.get(ProductService)
  // For 'Beer' the list of the whole shop isn't fetched. `all` is then undefined, and the last
  // line takes that as the sign to return the beer answer as it is.
  const [categories, all] = await Promise.all([
    beerCategoryIds(app, shopId),
    kind === 'Beer' ? undefined : getAvailableSizes({ shopId }),
  ])
  const { success, data: categoryIds = [] } = categories
  if (!success) return new ApiResponse({ ...categories, data: [] })
  if (all && !all.success) return all
  // Without a beer category no second request is made: beer is an empty list, and the rest is the
  // whole shop.
  const beers =
    categoryIds.length > 0
      ? await getAvailableSizes({ shopId, categoryIds })
      : new ApiResponse<SizeWithCount[]>({ success: true, data: [] })
  // When the beer request fails, its failed answer is returned, so figures that still include beer
  // don't pass for the rest.
  return all && beers.success ? new ApiResponse({ ...all, data: without(beers.data ?? [], all.data ?? []) }) : beers
}

function without(some: readonly SizeWithCount[], all: readonly SizeWithCount[]): SizeWithCount[] {
  const bySize = new Map(some.map((one) => [one.size, one]))
  return all.flatMap((one) => {
    const { productCount = 0, totalStock = 0 } = bySize.get(one.size) ?? {}
    // A size with 5 products, all 5 of them beer, disappears; with 2 of them beer it stays with 3.
    // A size that beer doesn't have keeps its figures.
    if (productCount > 0 && productCount >= one.productCount) return []
    return { ...one, productCount: one.productCount - productCount, totalStock: one.totalStock - totalStock }
  })
}

/*
 * Finds a shop's categories of one kind by their names, then asks for the sizes in them. The
 * second step needs the ids of the first, and a failure there is passed on with an empty list.
 */
import type { App } from '#core/App.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { kindOf, type SaleKind } from '#data/sales/saleSizes.ts'
import type { SizeWithCount } from './Product.ts'
import { ProductService } from './ProductService.ts'

/** The categories of one kind, by their ids. Some shops keep strong beer apart: it is beer too. */
export async function categoryIdsOf(app: App, shopId: string, kind: SaleKind): Promise<ApiResponse<string[]>> {
  const answer = await app.get(ProductService).getCategories(shopId)
  const ids = answer.data?.filter(({ name }) => kindOf(name) === kind).map(({ id }) => id)
  return new ApiResponse({ ...answer, data: ids })
}

export async function sizesOfKind(app: App, shopId: string, kind: SaleKind): Promise<ApiResponse<SizeWithCount[]>> {
  const answer = await categoryIdsOf(app, shopId, kind)
  const { success, data: categoryIds = [] } = answer
  // Without this, an empty list of ids would drop out of the query and the sizes of every category
  // would come back.
  if (!success || categoryIds.length === 0) return new ApiResponse({ ...answer, data: [] })
  return app.get(ProductService).getAvailableSizes({ shopId, categoryIds })
}

/*
 * Splits a shop's categories into beer and the rest, and answers with the sizes of one of the two
 * kinds. Beer is asked for by its category ids. The other kind is what the whole shop has beyond
 * beer, so that goods without a category are in it too. Where a request fails, its failure is the
 * answer instead of an empty list.
 */
import type { App } from '#core/App.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { kindOf, type SaleKind } from './goodsKind.ts'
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
  const { getAvailableSizes, getCategories } = app.get(ProductService)
  // For beer the shop's whole list isn't needed: undefined takes its place, and further down that
  // tells the two kinds apart.
  const [categories, all] = await Promise.all([
    getCategories(shopId),
    kind === 'Beer' ? undefined : getAvailableSizes({ shopId }),
  ])
  if (!categories.data) return categories as ApiResponse<never>
  const ofKind = Map.groupBy(categories.data, ({ name }) => (kindOf(name) === 'Beer' ? 'beers' : 'others'))
  const sizesOf = async (group: 'beers' | 'others') => {
    const categoryIds = ofKind.get(group)?.map(({ id }) => id)
    // A shop without categories of this group gets an empty list with no request sent.
    return categoryIds ? getAvailableSizes({ shopId, categoryIds }) : ApiResponse.done<SizeWithCount[]>([])
  }
  const beers = await sizesOf('beers')
  // Beer ends here with its own answer; for the other kind this hands on a failed list.
  if (!all?.data) return all ?? beers
  if (!beers.data) return beers
  if (all.data.some(({ productCount }) => productCount > 0)) return ApiResponse.done(without(beers.data, all.data))
  // Nothing is counted: what the others have certainly isn't beer alone.
  const others = await sizesOf('others')
  const isIn = (list: readonly SizeWithCount[], size: string) => list.some((one) => one.size === size)
  // A size stays when beer lacks it, or when another category has it as well.
  const isOther = ({ size }: SizeWithCount) => !isIn(beers.data ?? [], size) || isIn(others.data ?? [], size)
  return new ApiResponse({ ...others, data: others.data && all.data.filter(isOther) })
}

function without(some: readonly SizeWithCount[], all: readonly SizeWithCount[]): SizeWithCount[] {
  const bySize = new Map(some.map((one) => [one.size, one]))
  return all.flatMap((one) => {
    const { productCount = 0, totalStock = 0 } = bySize.get(one.size) ?? {}
    // This drops a size that only beer has, and one with no products at all. With 10 products of
    // which 4 are beer, 6 stay.
    if (productCount >= one.productCount) return []
    return { ...one, productCount: one.productCount - productCount, totalStock: one.totalStock - totalStock }
  })
}

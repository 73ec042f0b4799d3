/*
 * Answers the lists from which a brand's category, subcategory and size are chosen. All of them
 * are worked out anew at each request from the shop brands, so a change there shows at once. The
 * ids are derived from the names by shared functions, which is how a subcategory or size points to
 * its category.
 */
import { eachSize, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { categoryId } from '../stock/products.area.ts'
import { ShopBrands, subcategoryId } from './ShopBrands.ts'

const BOTTLES = ['90ml', '180ml', '375ml', '750ml', '1L']
/**
 * A category that isn't named here falls back to the bottle sizes above.
 */
const SIZES: Readonly<Record<string, readonly string[]>> = {
  Beer: ['330ml', '500ml', '650ml'],
  Wine: ['187ml', '375ml', '750ml'],
}

/** By which categories, subcategories and sizes brands are entered. */
export default area((api, world) => {
  const brands = world.get(ShopBrands)

  const categories = () =>
    brands.categories.map((name, at) => ({
      id: categoryId(name),
      name,
      description: '',
      is_active: true,
      sort_order: at,
      subcategory_count: brands.subcategoriesOf(name).length,
    }))
  // The sort order starts again at 0 within each category.
  const subcategories = () =>
    brands.categories.flatMap((category) =>
      brands.subcategoriesOf(category).map((name, at) => ({
        id: subcategoryId(category, name),
        category_id: categoryId(category),
        name,
        description: '',
        price_range: '',
        is_active: true,
        sort_order: at,
      })),
    )
  /** The usual ones, and whatever else its brands have. */
  const sizesOf = (category: string): string[] => {
    const own = brands.brands.filter((brand) => brand.category === category).flatMap(({ sizes }) => sizes)
    const all = [...(SIZES[category] ?? BOTTLES), ...own.map(({ size }) => size)]
    // Sorted by volume, because as text "1L" would come before "90ml".
    return eachSize(all).sort((a, b) => sizeMl(a) - sizeMl(b))
  }

  api.get('/api/inventory/saas-brands/metadata', (c) => {
    world.who(c)
    // These belong to no single category, hence the empty one.
    const common_sizes = BOTTLES.map((size) => ({ value: size, label: size, category: '', is_common: true }))
    return done({ categories: categories(), subcategories: subcategories(), common_sizes })
  })
  api.get('/api/inventory/brand-categories', (c) => {
    world.who(c)
    return done(categories())
  })
  api.get('/api/inventory/brand-subcategories', (c) => {
    world.who(c)
    return done(subcategories())
  })
  api.get('/api/inventory/category-sizes', (c) => {
    world.who(c)
    const { category_id } = c.req.query()
    // Without a category_id every category is asked for, and each size then carries the id of its
    // own category.
    const asked = brands.categories.filter((name) => !category_id || categoryId(name) === category_id)
    if (asked.length === 0) refuse(404, 'No such category')
    const data = asked.flatMap((name) =>
      sizesOf(name).map((size) => ({ size, size_name: size, category_id: categoryId(name) })),
    )
    return c.json({ success: true, data })
  })
})

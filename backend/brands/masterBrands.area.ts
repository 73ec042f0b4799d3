/*
 * Searches the master brands for a text and answers one result per brand and variant, narrowed by
 * size and category if these are given.
 */
import { area } from '../area.ts'
import { categoryId, isOfSize } from '../stock/products.area.ts'
import { MasterBrands } from './MasterBrands.ts'

const USUAL = 20

export default area((api, world) => {
  const brands = world.get(MasterBrands)

  api.get('/api/inventory/master-brands/search', (c) => {
    world.who(c)
    const { q = '', limit, size, category_id } = c.req.query()
    // The filters run before the cut, so the limit counts matches. A limit that is absent, 0 or no
    // number gives 20. The bold part is the first word: 5 letters for "Lotus Lake Whisky".
    const results = brands
      .search(q)
      .filter(
        ([brand, variant]) =>
          (!size || isOfSize({ category: brand.category, size: variant.size }, size)) &&
          (!category_id || categoryId(brand.category) === category_id),
      )
      .slice(0, Number(limit) || USUAL)
      .map(([{ id, name, category }, variant]) => ({
        brand_id: id,
        variant_id: variant.id,
        brand_name: name,
        display_name: variant.name ?? name,
        display_name_bold_start: 0,
        display_name_bold_length: name.split(' ')[0]!.length,
        size: variant.size,
        mrp: variant.mrp,
        category_name: category,
        confidence: name.toLowerCase().startsWith(q.trim().toLowerCase()) ? 0.95 : 0.7,
      }))
    return Response.json({ results })
  })
})

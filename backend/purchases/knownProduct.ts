/*
 * Finds the details of a product by an id from outside the shop, first on the shelves of the
 * firm's shops, then in the catalogue. Only the catalogue needs the size, because a brand there
 * has several variants.
 */
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { MasterBrands } from '../brands/MasterBrands.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { Product } from '../stock/demoGoods.ts'
import { brandId as idOfBrand } from '../stock/products.area.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'

/** `id` is a product of another shop of the firm, or a brand of the catalogue. */
export const knownProduct = (world: World, me: Person, id: string, ml: number): Product | undefined =>
  ofFirm(world, me, id) ?? ofCatalogue(world, id, ml)

/** A product that one of the firm's shops has. */
function ofFirm(world: World, { tenantId }: Person, id: string): Product | undefined {
  const shops = world.get(Shops).all.filter((shop) => shop.tenantId === tenantId)
  const lines = shops.flatMap((shop) => world.get(Shelves).of(shop.id))
  return lines.find(({ product }) => product.id === id)?.product
}

/**
 * The brand may be named by its own id or by the one derived from its name; an empty id matches
 * none. Sizes are compared in millilitres, not as text. The result keeps the id it was asked for,
 * and a brand without that size gives undefined.
 */
function ofCatalogue(world: World, id: string, ml: number): Product | undefined {
  const brand = world.get(MasterBrands).all.find((one) => id && (one.id === id || idOfBrand(one.name) === id))
  const variant = brand?.variants.find(({ size }) => sizeMl(size) === ml)
  if (!brand || !variant) return undefined
  return {
    id,
    name: variant.name ?? brand.name,
    brand: brand.name,
    size: variant.size,
    category: brand.category,
    mrp: variant.mrp,
    variantId: variant.id,
  }
}

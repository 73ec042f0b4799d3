import { sizeRangeOf } from '#data/stock/products/sizeRanges.ts'
import { MasterBrands } from '../brands/MasterBrands.ts'
import { BALAJI } from '../people/tenants.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type Product, productIdOf } from './demoGoods.ts'
import { Shelves } from './Shelves.ts'

/** Somebody has tried out how a product is added. */
const TRIAL: Product = {
  id: productIdOf('Test item 750ml'),
  name: 'Test item',
  brand: '',
  size: '750ml',
  category: 'Whisky',
  mrp: 1,
}
/** The catalogue has it, and two brands that could be the other one. */
const [SURE, UNSURE] = [productIdOf('White Lotus 750 ML'), productIdOf('Hill Orchard 750 ML')]

/** Products of the firm that are no brand of the catalogue. */
export class Orphans {
  private readonly ids = new Set([SURE, UNSURE, TRIAL.id])
  private readonly world: World

  constructor(world: World) {
    this.world = world
    // Not in the first shop, where everybody counts, nor in the one that sells beer alone.
    world.get(Shelves).stand(world.get(Shops).all[3]!.id, TRIAL)
    world.shows('orphans', () => [...this.ids])
  }

  has = (id: string): boolean => this.ids.has(id)

  link(id: string): void {
    this.ids.delete(id)
  }

  of(tenantId: string, { category = '', size = '' } = {}): Product[] {
    const shops = this.world.get(Shops).all.filter((shop) => shop.tenantId === tenantId)
    const lines = shops.flatMap((shop) => this.world.get(Shelves).of(shop.id))
    const products = new Map(lines.map(({ product }) => [product.id, product]))
    return [...products.values()].filter(
      ({ id, size: own }) => this.has(id) && (!size || sizeRangeOf(category, own)?.label === size),
    )
  }

  /** With two brands that stand on the registers, and in no catalogue. */
  audit(tenantId: string, of: Parameters<Orphans['of']>[1] = {}) {
    return {
      orphan_products: this.of(tenantId, of).map(({ id, name, size, mrp = 0 }) => ({
        product_id: id,
        name,
        size,
        mrp,
      })),
      missing_master_brands: tenantId === BALAJI.id ? ['Nandi Special', 'Old Tavrekere'] : [],
    }
  }

  /** What can be done without anybody's choice. */
  autofix(tenantId: string) {
    const brands = this.world.get(MasterBrands)
    const all = this.of(tenantId)
    const linked = all.filter(({ id }) => id === SURE)
    const deleted = all.filter(({ id }) => id === TRIAL.id)
    const flagged = all.filter((one) => !linked.includes(one) && !deleted.includes(one))
    return {
      linked: linked.map(({ id, name }) => ({
        product_id: id,
        original_name: name,
        master_name: brands.search(name)[0]?.[0].name ?? name,
        score: 97,
      })),
      flagged: flagged.map(({ id }) => ({ product_id: id })),
      deleted: deleted.map(({ id }) => ({ product_id: id })),
    }
  }
}

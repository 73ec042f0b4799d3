import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { BALAJI } from '../people/tenants.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'

interface Alias {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string | undefined
  readonly text: string
  readonly productId: string | undefined
  readonly brand: string
  readonly source: string
  readonly used: number
  readonly lastUsedAt: string | undefined
}

type NewAlias = Pick<Alias, 'tenantId' | 'shopId' | 'text'> & { readonly productId: string }

const DEMO: readonly (readonly [text: string, brand: string, source: string, used: number, daysAgo: number])[] = [
  ['OFW', 'Old Fort', 'user_manual', 41, 0.02],
  ['Slvr Pkok', 'Silver Peacock', 'user_correction', 17, 1],
  ['Night H', 'Night Heron', 'stock_setup', 9, 3],
  ['CB Rum', 'Coral Bay', 'ai_auto', 23, 0.2],
  ['Mnsoon', 'Monsoon Dark', 'auto_match', 4, 45],
  ['JL', 'Juniper Lane', 'user_manual', 0, 0],
  ['KB', 'Kingbird', 'auto_variant', 112, 0.1],
  ['T Bell', 'Temple Bell', 'user_manual', 6, 12],
  ['लोटस', 'White Lotus', 'user_correction', 3, 400],
  ['Desi pouch', 'Village Spirit', 'old_import', 2, 90],
]
const OF_FIRST_SHOP = 6
const WITHOUT_PRODUCT = 'Desi pouch'

/** The short words of the registers. */
export class BrandAliases {
  all: readonly Alias[]
  private readonly shelves: Shelves
  private readonly shops: Shops

  constructor(world: World) {
    this.shelves = world.get(Shelves)
    this.shops = world.get(Shops)
    const shop = this.shops.all[0]!
    const goods = this.shelves.of(shop.id).map(({ product }) => product)
    const now = world.clock.now().getTime()
    this.all = DEMO.map(([text, brand, source, used, daysAgo], at) => ({
      id: demoId(`alias ${text}`),
      tenantId: BALAJI.id,
      shopId: at < OF_FIRST_SHOP ? shop.id : undefined,
      text,
      productId: text === WITHOUT_PRODUCT ? undefined : goods.find((one) => one.brand === brand)?.id,
      brand,
      source,
      used,
      lastUsedAt: used ? new Date(now - daysAgo * 86_400_000).toISOString() : undefined,
    }))
    world.shows('brand_aliases', () => this.all)
  }

  /** Why there can't be such a one, or the new one. */
  add({ productId, text, tenantId, shopId }: NewAlias): Alias | string {
    const shops = this.shops.all.filter((shop) => shop.tenantId === tenantId)
    const goods = shops.flatMap(({ id }) => this.shelves.of(id).map(({ product }) => product))
    const product = goods.find(({ id }) => id === productId) ?? refuse(404, 'No such product')
    const isText = (other: string) => other.toLowerCase() === text.toLowerCase()
    const other = goods.find(({ name }) => isText(name) && name !== product.name)
    if (other) return `"${text}" is the name of another product`
    const taken = this.taken(tenantId, shopId, text)
    if (taken) return `"${text}" already stands for ${taken.brand}`
    const [id, brand] = [crypto.randomUUID(), product.name]
    const alias = {
      id,
      tenantId,
      shopId,
      text,
      productId,
      brand,
      source: 'user_manual',
      used: 0,
      lastUsedAt: undefined,
    }
    this.all = [alias, ...this.all]
    return alias
  }

  taken = (tenantId: string, shopId: string | undefined, text: string): Alias | undefined =>
    this.all.find(
      (one) => one.tenantId === tenantId && one.shopId === shopId && one.text.toLowerCase() === text.toLowerCase(),
    )

  remove(alias: Alias): void {
    this.all = this.all.filter((one) => one !== alias)
  }
}

/*
 * Shows the master catalogue to the shops of a firm, together with what they have of it, and puts
 * new sizes on their shelves. brandsOf first tidies the master brands into one entry per name and
 * one per size. A shop's product is matched to a size by its variantId or, failing that, by name
 * and millilitres, and both available and take rely on that match through linesOf. The tidied
 * catalogue is kept, while stock is read from Shelves at each call.
 */
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { refuse } from '../answers.ts'
import { demoId, whenAsked } from '../demo.ts'
import type { Person } from '../people/People.ts'
import type { Product } from '../stock/demoGoods.ts'
import { ProductDetails } from '../stock/ProductDetails.ts'
import { categoryId } from '../stock/products.area.ts'
import { type ShelfLine, Shelves } from '../stock/Shelves.ts'
import { costOf } from '../stock/shelves.area.ts'
import type { World } from '../World.ts'
import { MasterBrands } from './MasterBrands.ts'

interface Size {
  readonly id: string
  readonly size: string
  readonly mrp: number
}

interface Brand {
  readonly id: string
  readonly name: string
  /** "" for one that stands in none. */
  readonly category: string
  readonly subcategory: string
  readonly sizes: readonly Size[]
}

/** Sold in the shops, and in no category of the catalogue. */
const NO_CATEGORY = ['Country Liquor', 'RTD']

/** From which price on a brand of this kind is the second of the two. */
const SUBCATEGORIES: Readonly<Record<string, readonly [price: number, below: string, above: string]>> = {
  Whisky: [800, 'Regular', 'Premium'],
  Rum: [600, 'Regular', 'Premium'],
  Beer: [180, 'Mild', 'Strong'],
}

/** The catalogue as a shop sees it: what it has of it, and what it takes. */
export class ShopBrands {
  private readonly world: World
  /**
   * Fields are set up before the constructor's body runs, so this.world isn't there yet and the
   * work must wait until asked. take looks sizes up by id, and byName serves products that carry
   * no variantId.
   */
  private readonly catalogue = whenAsked(() => {
    const brands = brandsOf(this.world.get(MasterBrands))
    const sizes = brands.flatMap((brand) => brand.sizes.map((size) => [brand, size] as const))
    return {
      brands,
      sizes: new Map(sizes.map((one) => [one[1].id, one])),
      byName: new Map(sizes.map(([{ name }, { id, size }]) => [keyOf(name, size), id])),
    }
  })

  constructor(world: World) {
    this.world = world
  }

  get brands(): readonly Brand[] {
    return this.catalogue().brands
  }

  get categories(): string[] {
    // Brands without a category have "", which is dropped here.
    return [...new Set(this.brands.map(({ category }) => category))].filter(Boolean)
  }

  /**
   * Leaves out the price in front: Whisky gives Regular and Premium. A category not in the table
   * gives an empty list.
   */
  subcategoriesOf = (category: string): readonly string[] => SUBCATEGORIES[category]?.slice(1).map(String) ?? []

  /** Which size of the catalogue a shop's product is. */
  variantIdOf = ({ variantId, name, size }: Product): string | undefined =>
    variantId ?? this.catalogue().byName.get(keyOf(name.replace(/ \d+$/, ''), size))

  /** What these shops have, by the sizes of the catalogue. */
  linesOf(shopIds: readonly string[]): ReadonlyMap<string | undefined, readonly ShelfLine[]> {
    const lines = shopIds.flatMap((id) => this.world.get(Shelves).of(id))
    // Products that match no size of the catalogue gather under the key undefined.
    return Map.groupBy(lines, ({ product }) => this.variantIdOf(product))
  }

  available(shopIds: readonly string[]) {
    // A size counts as onboarded as soon as one of these shops has a line for it, even with no
    // bottles. The stock is the sum over the shops: 12 in one and 5 in another give 17.
    const there = this.linesOf(shopIds)
    return this.brands.map((brand) => ({
      id: brand.id,
      name: brand.name,
      display_name: brand.name,
      display_name_bold_start: 0,
      display_name_bold_length: brand.name.split(' ')[0]!.length,
      description: '',
      picture: '',
      is_active: true,
      sort_order: 0,
      category_name: brand.category || null,
      subcategory_name: brand.subcategory || null,
      brand_variants: brand.sizes.map(({ id, size, mrp }) => ({
        id,
        brand_id: brand.id,
        category_id: categoryId(brand.category),
        size,
        alcohol_content: brand.category === 'Beer' ? 5 : 42.8,
        picture: '',
        barcode: barcodeOf(id),
        hsn_code: '22083012',
        government_duty: 0,
        buying_price: costOf(mrp),
        selling_price: mrp,
        mrp,
        is_active: true,
        is_onboarded: there.has(id),
        current_stock: there.get(id)?.reduce((sum, { bottles }) => sum + bottles, 0) ?? 0,
        category: brand.category ? { id: categoryId(brand.category), name: brand.category } : null,
        subcategory: brand.subcategory
          ? { id: subcategoryId(brand.category, brand.subcategory), name: brand.subcategory }
          : null,
      })),
    }))
  }

  /** Answers the brand, or nothing when all of these shops have that size already. */
  take(me: Person, shopIds: readonly string[], variantId: string, bottles: number): Brand | undefined {
    const [brand, { size, mrp }] = this.catalogue().sizes.get(variantId) ?? refuse(400, 'No such size in the catalogue')
    const shelves = this.world.get(Shelves)
    // The same goods are one product in all shops of the firm.
    const known = this.linesOf(me.shopIds).get(variantId)?.[0]?.product
    // A product known in any shop of the caller is used again, also when that shop isn't among
    // shopIds. A new one carries the variantId, so later matches don't depend on its name.
    const product = known ?? {
      id: crypto.randomUUID(),
      name: brand.name,
      brand: brand.name,
      size,
      category: brand.category,
      mrp,
      variantId,
    }
    // Shops that have the size already are passed over, so their stock stays as it is and a
    // repeated call adds no bottles.
    const without = shopIds.filter((id) => !this.linesOf([id]).has(variantId))
    for (const shopId of without) {
      // The product must stand on the shelf before bottles of it can be moved. With 0 bottles it
      // stands there empty.
      shelves.stand(shopId, product)
      if (bottles > 0) shelves.move(shopId, product.id, bottles)
    }
    // Only a new product gets the barcode made from the catalogue, so one that is known keeps its
    // own details.
    if (!known) {
      const barcode = barcodeOf(variantId)
      this.world.get(ProductDetails).keep(me.tenantId, product.id, { barcode, sku: barcode })
    }
    return without.length > 0 ? brand : undefined
  }
}

/** Each name is a brand of its own here, and each size stands once, in one spelling. */
function brandsOf({ all }: MasterBrands): Brand[] {
  // Brands without an id are left out. Each variant takes its own name if it has one, so a single
  // master brand may be split into several here.
  const sizes = all
    .filter(({ id }) => id)
    .flatMap(({ name, category, variants }) =>
      variants.map((variant) => ({ ...variant, name: variant.name ?? name, category })),
    )
  return [...Map.groupBy(sizes, ({ name }) => name)].map(([name, own]) => {
    // The first variant listed decides the category and, by its price, the subcategory of the
    // whole brand.
    const [{ category: kind, mrp }] = own as [(typeof own)[number]]
    const category = NO_CATEGORY.includes(kind) ? '' : kind
    // The price itself belongs to the upper kind: a Whisky at 799 is Regular, at 800 Premium.
    // Categories not in the table get "" either way.
    const [price, below, above] = SUBCATEGORIES[category] ?? [0, '', '']
    // In a Map the last one set under a key wins, so reversing keeps the variant listed first
    // among those with the same millilitres.
    const once = new Map(own.toReversed().map((one) => [sizeMl(one.size), one]))
    return {
      id: demoId(`brand ${name}`),
      name,
      category,
      subcategory: mrp < price ? below : above,
      sizes: [...once].sort(([a], [b]) => b - a).map(([ml, { id, mrp }]) => ({ id, size: sizeText(ml), mrp })),
    }
  })
}

/**
 * 750 becomes "750ml" and 1500 becomes "1.5L".
 */
const sizeText = (ml: number): string => (ml < 1000 ? `${ml}ml` : `${ml / 1000}L`)
/**
 * Uses millilitres, so the spelling of a size doesn't matter. The index and the lookup must both
 * build their keys here, or nothing would match.
 */
const keyOf = (name: string, size: string): string => `${name.toLowerCase()} ${sizeMl(size)}`
/**
 * Reads the first eight characters as a hexadecimal number, so the id must begin with such digits.
 * The largest, ffffffff, is 4294967295 with ten digits, so padding to ten gives 13 in all:
 * 0000000a becomes 8900000000010.
 */
const barcodeOf = (id: string): string => `890${String(Number.parseInt(id.slice(0, 8), 16)).padStart(10, '0')}`
/**
 * The category is part of the text because Whisky and Rum both have a Regular and a Premium, which
 * need ids of their own.
 */
export const subcategoryId = (category: string, name: string): string => demoId(`subcategory ${category} ${name}`)

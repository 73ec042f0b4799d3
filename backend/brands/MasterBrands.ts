/*
 * Builds a demo catalogue of drinks brands and searches it. It joins the brands of the shops'
 * usual goods, many more combined from lists of words, and a few untidy entries. Names, sizes and
 * prices come from fixed tables and arithmetic, without chance, so they are the same in each run.
 * whenAsked puts the work off until all is first read, and search goes through that list in its
 * order.
 */
import { isFound } from '#core/text/isFound.ts'
import { demoId, whenAsked } from '../demo.ts'
import { FIRST, SECOND, USUAL } from '../stock/demoGoods.ts'

interface MasterVariant {
  readonly id: string
  /** The brand's name unless given: one brand may have two bottles of a size. */
  readonly name?: string
  /**
   * Free text as somebody typed it: "1,000 ml" and "1L" both occur, so two sizes can't be compared
   * as they stand.
   */
  readonly size: string
  readonly mrp: number
}

interface MasterBrand {
  readonly id: string
  readonly name: string
  readonly category: string
  readonly variants: readonly MasterVariant[]
}

const MORE = ['McTavrin', 'Crown', 'Royal', 'Blue', 'Desert']
const KINDS = ['Whisky', 'Rum', 'Brandy', 'Vodka', 'Beer'] as const
/**
 * The part is the share of the price of the largest size, which others() multiplies.
 */
const BOTTLES: readonly (readonly [size: string, part: number])[] = [
  ['750ml', 1],
  ['375ml', 0.5],
  ['180ml', 0.25],
  ['90ml', 0.125],
]
const CANS: typeof BOTTLES = [
  ['650ml', 1],
  ['500ml', 0.8],
  ['330ml', 0.55],
]

/** All brands that there are, whoever sells them. The shops' own come first: they are the popular ones. */
export class MasterBrands {
  private readonly made = whenAsked((): readonly MasterBrand[] => [...sold(), ...others(), ...ODD])

  get all(): readonly MasterBrand[] {
    return this.made()
  }

  /**
   * Gives a pair for each matching size, so a brand may come several times or not at all. A
   * variant's own name is searched in place of the brand's.
   */
  search(text: string): readonly (readonly [MasterBrand, MasterVariant])[] {
    return this.all.flatMap((brand) =>
      brand.variants
        .filter(({ name, size }) => isFound(text, name ?? brand.name, size))
        .map((variant) => [brand, variant] as const),
    )
  }
}

/**
 * The id is made from name and size, so a size may stand only once under a name.
 */
const variantsOf = (name: string, sizes: readonly (readonly [size: string, mrp: number])[]): MasterVariant[] =>
  sizes.map(([size, mrp]) => ({ id: demoId(`variant ${name} ${size}`), size, mrp }))

/** Sizes as whoever entered them has typed them, and a brand that isn't whole yet. */
const ODD: readonly MasterBrand[] = [
  {
    id: demoId('brand Lakeside Malt'),
    name: 'Lakeside Malt',
    category: 'Whisky',
    variants: variantsOf('Lakeside Malt', [
      ['1,000 ml', 1450],
      ['1L', 1450],
      ['1.5L', 2100],
    ]),
  },
  // Nobody has put these into a category yet.
  ...(['Festival Mix', 'Coconut Toddy'] as const).map((name) => ({
    id: demoId(`brand ${name}`),
    name,
    category: '',
    variants: variantsOf(name, [['750ml', 350]]),
  })),
  { id: '', name: 'Lakeside Draft', category: 'Beer', variants: variantsOf('Lakeside Draft', [['650ml', 190]]) },
]

/** Sizes that no shop sells yet, of brands that they do. */
const UNSOLD: Readonly<Record<string, readonly (readonly [size: string, mrp: number])[]>> = {
  'Red Grape': [
    ['375ml', 490],
    ['187ml', 260],
  ],
  'Juniper Lane': [['375ml', 420]],
  'Silver Peacock': [['90ml', 125]],
}

function sold(): MasterBrand[] {
  // Goods without a brand are left out. Spellings that differ only in capitals become one brand,
  // which takes its name and category from the first product.
  const brands = Map.groupBy(
    USUAL.filter(({ brand }) => brand),
    ({ brand }) => brand.toLowerCase(),
  )
  return [...brands.values()].map((products) => {
    const { brand: name, category } = products[0]!
    // A number at the end of the product's name is dropped, so "Name 750" becomes "Name". What
    // remains may differ from the brand's name, hence a name for each variant.
    const variants = products.map(({ id, name, size, mrp = 0 }) => ({
      id: demoId(`variant ${id}`),
      name: name.replace(/ \d+$/, ''),
      size,
      mrp,
    }))
    return {
      id: demoId(`brand ${name}`),
      name,
      category,
      variants: [...variants, ...variantsOf(name, UNSOLD[name] ?? [])],
    }
  })
}

const others = (): MasterBrand[] =>
  [...FIRST, ...MORE].flatMap((first, at) =>
    SECOND.map((second, next) => {
      // Shifting the kind with both positions spreads the five kinds over the names.
      const category = KINDS[(at + next) % KINDS.length]!
      const name = `${first} ${second} ${category}`
      // Beer costs 180, the others 480 to 1,360 in steps of 40. At 2 and 3 the remainder is 17,
      // which gives 1,160.
      const price = category === 'Beer' ? 180 : 480 + 40 * ((7 * at + next) % 23)
      // Prices are rounded to the nearest 5: a 330ml beer is 180 * 0.55 = 99 and becomes 100, and
      // a 500ml one goes from 144 to 145.
      const variants = (category === 'Beer' ? CANS : BOTTLES).map(([size, part]) => ({
        id: demoId(`variant ${name} ${size}`),
        size,
        mrp: Math.round((price * part) / 5) * 5,
      }))
      return { id: demoId(`brand ${name}`), name, category, variants }
    }),
  )

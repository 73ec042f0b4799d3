import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { chance, demoId, remembered } from '../demo.ts'

export interface Product {
  readonly id: string
  readonly name: string
  readonly brand: string
  /** As somebody has typed it. */
  readonly size: string
  readonly category: string
  /** In rupees; some goods have none. */
  readonly mrp: number | undefined
  /** What the shops write on their registers. */
  readonly displayName?: string
  /** Nobody has held its name against a label yet. */
  readonly isUnchecked?: boolean
  /** Which size of the catalogue it is; unless given, its name and size tell. */
  readonly variantId?: string | undefined
}

export interface Stocked {
  readonly product: Product
  readonly bottles: number
  /** With so many left it is time to order; 0 when nobody has said. */
  readonly least: number
}

/** The same goods are one product, in every shop and on every paper. */
export const productIdOf = remembered((name) => demoId(`product ${name}`))

type Kind = readonly [brand: string, category: string, price: number, sizes: readonly string[]]

const BOTTLES = ['750 ML', '375ml', '180ml', '90 ml']
const CANS = ['650 ML', '500ml', '330 ML']

const KINDS: readonly Kind[] = [
  ['Old Fort', 'Whisky', 620, ['1 Ltr', ...BOTTLES]],
  ['Silver Peacock', 'Whisky', 980, ['750ml', '375ml', '180ml']],
  ['Night Heron', 'Whisky', 1450, ['1000 ml', '750ml', '180ml']],
  ['Banyan Reserve', 'Whisky', 2300, ['750 ml (Pet)', '375 ML']],
  ['Coral Bay', 'Rum', 540, BOTTLES],
  ['Monsoon Dark', 'Rum', 610, BOTTLES],
  ['Hill Orchard', 'Brandy', 580, BOTTLES],
  ['Temple Bell', 'Brandy', 470, BOTTLES],
  ['White Lotus', 'Vodka', 720, BOTTLES],
  ['Juniper Lane', 'Gin', 830, ['750ml', '180ml']],
  ['Kingbird', 'Beer', 170, CANS],
  ['River Gold', 'Lager', 160, CANS],
  ['Mango Spark', 'RTD', 110, ['275 ml']],
  ['Hampi Hills Red', 'Wine - Red', 890, ['750ml', '187 ml']],
  ['Hampi Hills White', 'Wine - White', 860, ['750ml', '187 ml']],
  ['Village Spirit', 'Country Liquor', 75, ['180 ML', '90ml']],
]

/** What stands on the sale sheets. They sum strong beer apart. */
const SOLD: readonly (readonly [name: string, brand: string, size: string, category: string, mrp: number])[] = [
  ['Bluekite 650', 'Bluekite', '650 ML', 'Beer', 180],
  ['Bluekite 330', 'Bluekite', '330 ML', 'Beer', 100],
  ['Thunderkite Strong 650', 'Thunderkite', '650 ML', 'Beer', 190],
  ['Mayurgarh 750', 'Mayurgarh', '750 ML', 'IMFL', 840],
  ['Mayurgarh Gold 750', 'MAYURGARH', '750ml', 'IMFL', 960],
  ['Mayurgarh 90', 'Mayurgarh', '90ml', 'IMFL', 110],
  ['Desi 180', '', '180 ML', 'Country Liquor', 70],
  ['Red Grape 750', 'Red Grape', '750 ML', 'Wine', 950],
]

/** Few prices have paise. */
const PRINTED = new Map([['Mango Spark 275 ml', 40.5]])

const UNCHECKED = ['Night Heron 1000 ml', 'Night Heron 750ml', 'Night Heron 180ml', 'Kingbird 330 ML']

const productsOf = ([brand, category, price, sizes]: Kind): Product[] =>
  sizes.map((size) => {
    const whole = sizes === CANS ? 650 : 750
    const key = `${brand} ${size}`
    const mrp = PRINTED.get(key) ?? Math.max(20, Math.round((price * sizeMl(size)) / whole / 10) * 10)
    return { id: productIdOf(key), name: brand, brand, size, category, mrp, isUnchecked: UNCHECKED.includes(key) }
  })

/** What each shop of the large firm sells. */
export const USUAL: readonly Product[] = [
  ...SOLD.map(([name, brand, size, category, mrp]) => ({ id: productIdOf(name), name, brand, size, category, mrp })),
  ...KINDS.flatMap(productsOf),
]

export function usualGoods(shopId: string): Stocked[] {
  const next = chance(`shelf of ${shopId}`)
  return USUAL.map((product, at) => {
    // What is sold every day lasts for more than one. Country liquor often comes without a bill, and the shelf knows less.
    const isPlenty = at < SOLD.length && product.category !== 'Country Liquor'
    const bottles = (isPlenty ? 74 : 14) + Math.floor(next() * 120)
    return { product, bottles, least: next() < 0.6 ? 12 : 0 }
  })
}

/** What earlier stock setups made of one bottle, and bottles that only look like one. */
const LOOKALIKES = (
  [
    ['Lantern Oak', 'Lantern Oak', '750 ML', 'Whisky', 14],
    ['LANTERN OAK', 'Lantern Oak', '750ml', 'Whisky', 9],
    ['Lantern Oak 750', 'Lantern Oak', '750 ml', 'Whisky', 3],
    ['Palm Grove - 750 ml', '', '750ml', 'Rum', 6],
    ['PALM GROVE', '', '750 ML', 'Rum', 5],
    ['राजा पसंद', '', '750 ML', 'Whisky', 8],
    ['शाही महुआ', '', '750 ML', 'Whisky', 11],
    ['Coast Growler', 'Coast Growler', '1.5L', 'Beer', 7],
    ['Coast Growler', 'Coast Growler', '1.75L', 'Beer', 4],
  ] as const
).map(([name, brand, size, category, bottles]): Stocked => {
  const product = { id: productIdOf(`${name} ${size}`), name, brand, size, category, mrp: 540 }
  return { product, bottles, least: 0 }
})

const nameOnRegister = ({ id, name, size }: Product): string => (id === productIdOf(name) ? name : `${name} ${size}`)
const NAMED = new Map(
  [...USUAL, ...LOOKALIKES.map(({ product }) => product)].map((product) => [nameOnRegister(product), product]),
)

/** By its name as the registers have it: "Bluekite 650", "Kingbird 500ml". */
export const productNamed = (name: string): Product => NAMED.get(name)!

/** More of one kind and size than a page of the printed sheet holds, in the scripts and lengths in which shops write names. */
const MINIATURES = [
  'ಮೈಸೂರು ಚಂದನ',
  'ಕಾವೇರಿ ಕ್ಷೀರ ಬ್ರಾಂಡಿ',
  'గోదావరి గోల్డ్',
  'శ్రీ కృష్ణ బ్రాందీ',
  'द्राक्षा विशेष (पुरानी)',
  'Old Vineyard Keeper’s Extra Special Reserve Grape Brandy XXX',
  ...['Bell', 'Birch', 'Cedar', 'Dune', 'Ember', 'Fern', 'Grove', 'Harbour'].map((name) => `${name} VSOP`),
  ...['Ivory', 'Jasmine', 'Kite', 'Lamp', 'Marble', 'Neem', 'Opal', 'Pearl'].map((name) => `${name} Brandy`),
]

/** The first shop, with what happens on a shelf: little left, none, more sold than there was, a price nobody knows. */
export function mainGoods(shopId: string): Stocked[] {
  const left = new Map([
    ['Old Fort 90 ml', 5],
    ['Coral Bay 180ml', 12],
    ['Kingbird 500ml', 3],
    ['Temple Bell 90 ml', 0],
    ['Juniper Lane 180ml', -2],
    // Enough for the last sale sheet, and too little for the one before.
    [' 180 ML', 57],
    // Enough for both: they wait, and what they have sold hasn't left the shelf yet.
    ['Bluekite 650 ML', 257],
    ['Bluekite 330 ML', 240],
    ['Thunderkite 650 ML', 264],
    ['Mayurgarh 90ml', 210],
  ])
  const usual = usualGoods(shopId).map((one) => {
    const { brand, size } = one.product
    const product = brand === 'Banyan Reserve' && size === '375 ML' ? { ...one.product, mrp: undefined } : one.product
    const bottles = left.get(`${brand} ${size}`)
    return bottles === undefined ? { ...one, product } : { product, bottles, least: 12 }
  })
  const miniatures = MINIATURES.map((name, at) => {
    const product = { id: productIdOf(`${name} 60 ml`), name, brand: '', size: '60 ml', category: 'Brandy' }
    return { product: { ...product, mrp: 60 + 5 * (at % 7) }, bottles: 6 + at, least: 0 }
  })
  return [...usual, ...LOOKALIKES, ...miniatures]
}

/** Nothing but beer, in four sizes and from the tap. */
export function beerGoods(shopId: string): Stocked[] {
  const more = [
    ['Coast Growler', '1.5L', 540],
    ['Coast Draught', 'KEG 30L', 9500],
    ['Harbour Draught', 'KEG 30L', 8900],
  ] as const
  const large = more.map(([brand, size, mrp]) => {
    const product = { id: productIdOf(`${brand} ${size}`), name: brand, brand, size, category: 'Beer', mrp }
    return { product, bottles: 4, least: 0 }
  })
  return [...usualGoods(shopId).filter(({ product }) => product.category === 'Beer'), ...large]
}

export const FIRST = [
  'Amber',
  'Silver',
  'Golden',
  'Old',
  'Night',
  'River',
  'Temple',
  'Palace',
  'Hill',
  'Coast',
  'Garden',
  'Mango',
]
export const SECOND = [
  'Peacock',
  'Heron',
  'Elephant',
  'Lotus',
  'Banyan',
  'Anchor',
  'Lantern',
  'Falcon',
  'Drum',
  'Bridge',
]
const LAST = ['Whisky', 'Rum', 'Brandy', 'Vodka', 'Beer']
const SIZES = ['750 ML', '375ml', '180ml', '90 ml']

/** More than any shop has: 2,400 goods. */
export function manyGoods(shopId: string): Stocked[] {
  const next = chance(`shelf of ${shopId}`)
  return FIRST.flatMap((first) =>
    SECOND.flatMap((second) =>
      LAST.flatMap((category) =>
        SIZES.map((size, at) => {
          const brand = `${first} ${second}`
          const name = `${brand} ${category}`
          const product = { id: productIdOf(`${name} ${size}`), name, brand, size, category, mrp: 800 / 2 ** at }
          return { product, bottles: Math.floor(next() * 60), least: 6 }
        }),
      ),
    ),
  )
}

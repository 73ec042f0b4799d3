import fc, { type Arbitrary } from 'fast-check'
import { Shops } from '#backend/shops/Shops.ts'
import { stockOfRow } from '#backend/smart-sale/readPages.ts'
import { SaleReadings } from '#backend/smart-sale/SaleReadings.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import type { World } from '#backend/World.ts'

const READINGS = [
  'right',
  'no product',
  'no name',
  'other product',
  'other count',
  'minus',
  'almost empty',
  'in doubt',
] as const

/** A row as it stands on paper, and what the server makes of it. `guessed`: nobody has written it, and nothing was sold. */
interface PaperRow {
  readonly good: number
  readonly bottles: number
  /** With a delivery, which stands on the page before anybody enters it. */
  readonly came: number
  readonly reading: (typeof READINGS)[number] | 'guessed'
}

export const paperRows: Arbitrary<readonly PaperRow[]> = fc.array(
  fc.record({
    good: fc.nat(3),
    bottles: fc.nat(6),
    came: fc.constantFrom(0, 0, 0, 12),
    reading: fc.oneof(fc.constant('right' as const), fc.constantFrom(...READINGS, 'guessed' as const)),
  }),
  { minLength: 1, maxLength: 4 },
)

/** Of others nobody has read that bottles came. */
const HAS_FIGURES = /^(?!almost empty|guessed)/

const PRICE_ON_PAPER = 100

/** The pages of a shop's sale register. Whoever reads a photo of one gets its rows, with the usual mistakes. */
export class PaperRegister {
  readonly goods: readonly Stocked[]
  readonly #rows = new Map<string, readonly PaperRow[]>()
  /** Photos go by their length: it outlives the way through the phone. */
  readonly #photos: string[] = []
  /** From which pages a reading is, by its id. */
  readonly readFrom = new Map<string, readonly string[]>()
  /** By reading and product: what the books had then, and what they lacked of the pages' deliveries. */
  readonly stockThen = new Map<string, ReadonlyMap<string, { readonly there: number; readonly missing: number }>>()
  /** Pages whose deliveries are in the books. */
  readonly entered = new Set<string>()
  readonly #readings: SaleReadings
  readonly #shelf: () => readonly Stocked[]

  constructor(world: World, goods: readonly Stocked[]) {
    this.goods = goods
    this.#readings = world.get(SaleReadings)
    const shopId = world.get(Shops).all[0]!.id
    this.#shelf = () => world.get(Shelves).of(shopId)
    this.#readings.read = (form) => {
      const images = form.getAll('images') as File[]
      return this.#read(images.map(this.pageOf), String(form.get('category')))
    }
  }

  /** Answers its name. Something was sold of its first row. */
  write(rows: readonly PaperRow[]): string {
    const page = `page ${this.#rows.size + 1}`
    const [first, ...others] = rows
    const all = [{ ...first!, bottles: first!.bottles + 1, reading: 'right' as const }, ...others]
    // Whoever has sold none of them asks nothing of a delivery.
    this.#rows.set(
      page,
      all.map((row) => (row.bottles > 0 ? row : { ...row, came: 0 })),
    )
    return page
  }

  get pages(): readonly string[] {
    return [...this.#rows.keys()]
  }

  photograph(page: string): File {
    this.#photos.push(page)
    return new File(['x'.repeat(this.#photos.length)], 'page.jpg')
  }

  /** In the order in which the server reads them. */
  rowsOf = (pages: readonly string[]) =>
    pages
      .flatMap((page) => this.#rows.get(page)!)
      .map(({ good, bottles, reading }) => {
        const { product } = this.good(good)
        return { product, price: product.mrp ?? PRICE_ON_PAPER, bottles: reading === 'guessed' ? 0 : bottles }
      })

  /** Of a product, with deliveries that stand on these pages; `isOpen`: and in no book. */
  cameOn = (pages: readonly string[], productId: string, isOpen = false): number =>
    pages
      .filter((page) => !isOpen || !this.entered.has(page))
      .flatMap((page) => this.#rows.get(page)!)
      .filter(({ good, reading }) => HAS_FIGURES.test(reading) && this.good(good).product.id === productId)
      .reduce((sum, { came }) => sum + came, 0)

  /** What these pages must be in the books. */
  saleOf(pages: readonly string[]): string {
    const rows = this.rowsOf(pages)
    return saleText(
      rows.map(({ product, bottles }) => ({ productId: product.id, qty: bottles })),
      rows.reduce((sum, { price, bottles }) => sum + price * bottles, 0),
    )
  }

  pageOf = ({ size }: Blob): string => this.#photos[size - 1]!

  private good = (at: number) => this.goods[at % this.goods.length]!

  #read(pages: readonly string[], category: string): object {
    const id = crypto.randomUUID()
    const rows = pages.flatMap((page) => this.#rows.get(page)!)
    this.readFrom.set(id, pages)
    const stock = new Map(
      this.#shelf().map(({ product, bottles: there }) => [
        product.id,
        { there, missing: this.cameOn(pages, product.id, true) },
      ]),
    )
    this.stockThen.set(id, stock)
    const stockOf = (productId: string) => {
      const { there, missing } = stock.get(productId)!
      return stockOfRow(there, missing)
    }
    const read = rows.map((row, at) => ({
      ...{ ...this.#readRow(row, stockOf), category, page_number: 1, row_number: at + 1 },
    }))
    this.#readings.rows.set(id, read)
    return { status: 'success', extracted_items: read, sale_record_id: id, image_urls: pages }
  }

  #readRow({ good, bottles, came, reading }: PaperRow, stockOf: (productId: string) => object): object {
    const [right, other] = [this.good(good), this.good(good + 1)]
    const { product } = reading === 'other product' ? other : right
    const isUnknown = reading === 'no product' || reading === 'no name'
    const rate = right.product.mrp ?? PRICE_ON_PAPER
    const quantity = { 'other count': bottles + 1, minus: -bottles, guessed: 2 }[reading as string] ?? bottles
    const whole = {
      product_id: isUnknown ? null : product.id,
      brand_name: reading === 'no name' ? '' : product.name,
      // Of the page, not of what it was taken for.
      size: right.product.size,
      quantity,
      image_rate: rate,
      ...(!isUnknown && { system_rate: product.mrp, ...stockOf(product.id) }),
      receipt: came,
      amount: quantity * rate,
      match_status: isUnknown ? 'not_found' : 'matched',
      ...(reading === 'guessed' && { source: 'setup_rescue' }),
      ...(reading === 'in doubt' && { warnings: ['⚠️ Sale qty unclear: two digits overlap'], needs_review: true }),
    }
    const { product_id, brand_name, image_rate } = whole
    return reading === 'almost empty' ? { product_id, brand_name, image_rate, quantity: `${bottles} btl` } : whole
  }
}

/** "1: 3, 2: 5, ₹1240" */
export function saleText(
  lines: readonly { readonly productId?: string | undefined; readonly qty: number }[],
  amount: number,
): string {
  const bottles = new Map<string, number>()
  for (const { productId = 'nothing', qty } of lines) bottles.set(productId, (bottles.get(productId) ?? 0) + qty)
  const told = [...bottles].filter(([, qty]) => qty > 0).map(([id, qty]) => `${id.slice(-1)}: ${qty}`)
  return [...told.toSorted(), `₹${Math.round(amount * 100) / 100}`].join(', ')
}

/** "750ML", as a salesman chooses it; '' where he can't tell. */
export const sizeOnLabel = ({ name, size }: { readonly name: string; readonly size: string }): string =>
  /\d+(?= ?ml)/i.exec(`${name} ${size}`)?.[0].concat('ML') ?? size

import fc from 'fast-check'
import { expect } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { resumeSetup } from './resumeSetup.tsx'
import type { ReviewProduct } from './review/ReviewProduct.ts'
import { saveStock } from './review/saveStock.tsx'
import { StockSetupState } from './StockSetupState.ts'

/** A line of the paper register. An empty cell says nothing. */
interface Written {
  /** Which of the shop's goods it is; beyond them it is one that the shop never had. */
  readonly good: number
  readonly opening: number | undefined
  readonly receipt: number | undefined
  readonly sale: number | undefined
}

const cell = fc.option(fc.nat(30), { nil: undefined })
const written = fc.record<Written>({ good: fc.nat(6), opening: cell, receipt: cell, sale: cell })
/** Their sizes stand in their names, or are the usual one. */
const NEW = ['Coral Bay', 'Temple Bell 180ml', 'Night Heron']

/** What he expects on a shelf. */
interface Wanted {
  readonly name: string
  /** Without one it is new to the shop. */
  readonly productId: string | undefined
  /** undefined: nobody has counted it, and its shelf stays as it is. */
  bottles: number | undefined
}

const APPLY = 'POST /api/inventory/stocks/smart-setup/apply'

class StockKeeper {
  readonly phone: Handset
  readonly shelves: ShelfWatch
  readonly shopId: string
  readonly shop: readonly Stocked[]
  page: StockSetupState | undefined
  /** The pages that lie before him. */
  table: (readonly Written[])[] = []
  /** Of the register that is being checked, by row. */
  wanted = new Map<string, Wanted>()
  /** How much had been booked when he began with it. */
  since = 0
  #leave = () => {}

  constructor(shop: readonly Stocked[], phone: Handset) {
    this.phone = phone
    this.shop = shop
    this.shopId = phone.world.get(Shops).all[0]!.id
    this.shelves = new ShelfWatch(phone.world)
    this.shelves.others((shelves) => shelves.fill(this.shopId, shop))
    const jobs = phone.world.get(Jobs)
    const submit = jobs.submit.bind(jobs)
    jobs.submit = (from) => submit(from, this.#reading())
    phone.onRestart = () => {
      this.page = undefined
    }
  }

  async photograph(lines: readonly Written[]) {
    const page = await this.#open()
    if (page.step !== 'photos' || this.table.length === 5) return
    this.table.push(lines)
    const photo = new File([`page ${JSON.stringify([this.table.length, lines])}`], 'image.jpg', { type: 'image/jpeg' })
    await this.phone.until(page.addPhotos([photo]))
  }

  async read() {
    const page = await this.#open()
    if (page.step !== 'photos' || !page.hasPhotos) return
    await this.phone.until(page.read())
    expect(page.step).toBe('review')
    this.since = this.shelves.booked.length
    this.wanted = this.#onPaper()
  }

  async type(which: number, bottles: number) {
    const [row, wanted] = await this.#row(which)
    if (!row || !wanted) return
    row.type(String(bottles))
    wanted.bottles = bottles
    await this.phone.pass(1000)
  }

  async save(trouble: Trouble) {
    const page = await this.#open()
    const { review } = page
    if (!review) return
    for (const row of review.rows) if (!review.isLocked && row.isNew && !row.isRemoved) row.choose(true)
    const heard: string[] = []
    testHand.read()
    const saving = () => saveStock(this.phone.app, page, review, () => this.#close())
    await this.phone.during(trouble, APPLY, saving, () =>
      testHand.answer((asked) => {
        heard.push(asked)
        return !/NOT saved|set up/.test(asked)
      }),
    )
    const told = testHand.read()
    if (/^(All|Stock set)/.test(told)) this.#isBooked()
    else expect(told).not.toMatch(/^Saved/)
    if (heard.some((asked) => asked.includes('NOT saved'))) expect(this.#bookings()).toEqual([])
  }

  async restart(isWarned: boolean) {
    await this.phone.restart(isWarned)
  }

  async pass() {
    await this.phone.pass()
  }

  sell(good: number, bottles: number) {
    const product = this.shop[good % this.shop.length]?.product
    if (product) this.shelves.others((shelves) => shelves.move(this.shopId, product.id, -bottles))
  }

  /** What came late has come: it must have changed nothing. */
  async close() {
    await this.phone.pass()
    this.#once()
    this.#close()
  }

  #close() {
    this.#leave()
    this.page = undefined
  }

  async #open(): Promise<StockSetupState> {
    if (this.page) return this.page
    const { app } = this.phone
    const page = new StockSetupState(app, { id: this.shopId, name: 'Main Road' }, {})
    this.page = page
    this.#leave = page.start()
    await this.phone.until(resumeSetup(app, page), () => testHand.answer(() => true))
    return page
  }

  async #row(which: number): Promise<[ReviewProduct?, Wanted?]> {
    const { review } = await this.#open()
    if (!review || review.isLocked || review.rows.length === 0) return []
    const row = review.rows[which % review.rows.length]!
    return [row, this.wanted.get(keyOf(row))]
  }

  #bookings = () => this.shelves.booked.slice(this.since)

  /** Once each, and only what he has counted. */
  #once() {
    const changed = this.#bookings().filter(({ change }) => change !== 0)
    for (const [productId, times] of Map.groupBy(changed, (one) => one.productId)) {
      const name = this.#nameOf(productId)
      expect({ name, times: times.length }).toEqual({ name, times: 1 })
    }
  }

  #isBooked() {
    this.#once()
    const bookings = this.#bookings()
    for (const { name, productId, bottles } of this.wanted.values()) {
      const booked = bookings.findLast((one) =>
        productId ? one.productId === productId : this.#nameOf(one.productId) === name,
      )
      if (bottles) expect({ name, bottles: booked?.bottles }).toEqual({ name, bottles })
      else if (booked?.change) expect({ name, bottles: booked.bottles }).toEqual({ name, bottles })
    }
    this.table = []
    this.wanted = new Map()
    this.since = this.shelves.booked.length
  }

  #nameOf = (productId: string) => this.shelves.named(this.shopId, productId)

  /** What somebody reads who looks at the pages. Of a product on two lines the first one with a number counts. */
  #onPaper() {
    const wanted = new Map<string, Wanted>()
    for (const [page, lines] of this.table.entries()) {
      for (const [at, { good, opening }] of lines.entries()) {
        const product = this.shop[good]?.product
        const key = product?.id ?? `${page + 1} ${at + 1}`
        const known = wanted.get(key)
        if (known) known.bottles ??= opening
        else wanted.set(key, { name: product?.name ?? newName(good), productId: product?.id, bottles: opening })
      }
    }
    for (const { product } of this.shop) {
      if (!wanted.has(product.id))
        wanted.set(product.id, { name: product.name, productId: product.id, bottles: undefined })
    }
    return wanted
  }

  /** What the server reads. */
  #reading(): JsonObject {
    const read = this.table.flatMap((lines, page) =>
      lines.map(({ good, ...cells }, at) => {
        const product = this.shop[good]?.product
        return {
          row_number: at + 1,
          page_number: page + 1,
          ...cells,
          stock_quantity: cells.opening,
          brand_name: product?.name.toUpperCase() ?? newName(good),
          ...(product
            ? { status: 'matched', product_id: product.id, matched_display_name: product.name, size: product.size }
            : { status: 'auto_create', size: newName(good).includes('ml') ? undefined : '750ml' }),
        }
      }),
    )
    const isRead = (id: string) => read.some((row) => 'product_id' in row && row.product_id === id)
    const missing = this.shop
      .filter(({ product }) => !isRead(product.id))
      .map(({ product: { id, name, size } }) => ({
        status: 'missing',
        product_id: id,
        matched_display_name: name,
        size,
      }))
    return { status: 'success', session_id: 's1', stock_column: 'opening', items: [...read, ...missing] }
  }
}

const newName = (good: number) => NEW[good % NEW.length]!
const keyOf = ({ item, key }: ReviewProduct) => item.productId ?? (key ? `${item.pageNumber} ${item.rowNumber}` : '')

walk('the opening stock', {
  shop: randomGoods,
  begin: async (goods) => new StockKeeper(onShelf(goods), await Handset.of()),
  isSound: false,
  steps: {
    photograph: [fc.array(written, { minLength: 1, maxLength: 4 })],
    read: [],
    type: [fc.nat(9), fc.nat(60)],
    save: [troubles],
    restart: [fc.boolean()],
    pass: [],
    sell: [fc.nat(4), fc.integer({ min: 1, max: 9 })],
  },
  often: { read: 3, save: 3, photograph: 2 },
})

import fc from 'fast-check'
import { expect } from 'vitest'
import { type DailySale, DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { Handset, type Trouble, tries } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { walk } from '#core/randomDays/walk.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { amountOf } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { SaleEntryState } from './SaleEntryState.ts'

/** By product id. No price: the shop's. */
type Entry = Map<string, { readonly bottles: number; readonly price?: number | undefined }>

/** What didn't come in cash, in rupees. */
interface Paid {
  readonly upi: number
  readonly card: number
  readonly credit: number
}
const ALL_CASH: Paid = { upi: 0, card: 0, credit: 0 }
/** As hundredths of what was sold. undefined: he says nothing of it. */
const payments = fc.option(fc.record({ upi: fc.nat(50), card: fc.nat(30), credit: fc.nat(20) }), {
  nil: undefined,
  freq: 2,
})
type Shares = typeof payments extends fc.Arbitrary<infer One> ? One : never

/** How he leaves the summary: back to the numbers, with or without a correction, or on to the server. */
const ways = fc.constantFrom('back', 'backCorrected', 'on', 'onCorrected')
type Way = typeof ways extends fc.Arbitrary<infer One> ? One : never

/** A salesman who types what was sold on some days, looks through it, and comes and goes meanwhile. */
class Typist {
  readonly phone: Handset
  readonly shopId: string
  readonly goods: readonly Stocked[]
  /** What he has typed for a day, and nobody has told as saved. */
  readonly entries = new Map<IsoDay, Entry>()
  readonly #paid = new Map<IsoDay, Paid>()
  /** What each sheet must hold. */
  readonly #sheets = new Map<string, string>()
  readonly #known: number
  #page: { readonly state: SaleEntryState; readonly leave: () => void } | undefined
  #refused: Entry = new Map()
  /** Thrown away while nobody knew: each may be there all the same. */
  readonly #dropped: string[] = []
  #last = 0
  #nights = 0

  constructor(goods: readonly Stocked[], phone: Handset) {
    this.phone = phone
    this.goods = goods
    this.shopId = phone.world.get(Shops).all[0]!.id
    const plenty = goods.map((one) => ({ ...one, bottles: 99_999 }))
    phone.world.get(Shelves).fill(this.shopId, plenty)
    this.#known = this.#all.length
    phone.onRestart = () => {
      this.#page = undefined
      // Each is another sale.
      answerWritten(phone.app, false)
    }
    phone.onRestart()
  }

  // As many as in no other sale: each is known by them.
  type = (good: number, isSold: boolean) => this.#type(this.#good(good).id, isSold ? ++this.#last : 0)

  /** He changes his mind, and writes what he has sent before. */
  async typeBack() {
    for (const [id, { bottles }] of this.#refused) await this.#type(id, bottles)
  }

  async day(back: number) {
    const state = await this.#open()
    const before = state.sale.recordDate
    const day = addDays(this.phone.app.get(ServerClock).today, -back)
    if (state.locked || day === before) return
    await this.phone.until(state.setDay(day))
    // A typed 0 is an entry, too.
    if (!this.entries.get(day)?.size) {
      this.entries.set(day, this.entries.get(before) ?? new Map())
      this.#paid.set(day, this.#paid.get(before) ?? ALL_CASH)
      this.entries.delete(before)
      this.#paid.delete(before)
    }
    this.#compare(state)
  }

  async send(way: Way, good: number, price: number, shares: Shares, tries: readonly Trouble[]) {
    const state = await this.#open()
    const { saving } = state.sale
    // As the page's foot goes on.
    const isAgain = saving.state !== 'idle' && !(saving.state === 'refused' && state.isChanged)
    if (!isAgain && !this.#review(state, this.#entryOf(state), way, this.#good(good).id, price))
      return this.phone.pass(1000)
    const { recordDate: day } = state.sale
    const said = (!isAgain && this.#pay(state, shares)) || this.#paid.get(day)
    if (said) this.#paid.set(day, said)
    let shown = this.#told(day, this.#entryOf(state), said)
    for (const trouble of tries) {
      let end = await this.phone.during(trouble, 'POST /api/sales/daily-sales', () => state.submit())
      if (end === 'unknown' && state.sale.entry!.known === 'cameAsFirst') {
        this.entries.delete(day)
        // He reads what is there, and says "Done".
        shown = this.#readPage(state)
        end = await this.phone.until(state.submit())
        expect(end).toBe('saved')
      }
      if (end === 'saved') {
        this.#isThere(shown)
        this.entries.delete(day)
        this.#paid.delete(day)
        this.leave()
      }
      this.#refused = end === 'refused' ? new Map(this.entries.get(day)) : new Map()
      if (end !== 'unknown') break
    }
    await this.phone.pass(1000)
  }

  /** Nobody knows whether it has arrived: he makes it right, or gives it up. */
  async doubt(isCorrected: boolean) {
    const state = await this.#open()
    const { saving, entry, recordDate: day } = state.sale
    if (saving.state !== 'unknown' || entry!.known === 'cameAsFirst') return
    this.#dropped.push(this.#told(day, this.#entryOf(state), this.#paid.get(day)))
    await this.phone.until(isCorrected ? entry!.correct() : entry!.drop())
    if (isCorrected) return
    this.entries.delete(day)
    this.#paid.delete(day)
  }

  leave() {
    this.#page?.leave()
    this.#page = undefined
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)

  /** Corrects one number of a sheet, its price, or only how it was paid. */
  async correct(which: number, way: Way, good: number, price: number, shares: Shares, tries: readonly Trouble[]) {
    const id = [...this.#sheets.keys()][which % this.#sheets.size]
    if (!id) return
    this.leave()
    const { data: edited } = (await this.phone.until(dailySale(this.phone.app.get(ApiClient), id)))!
    const state = new SaleEntryState(this.phone.app, this.shopId, { edited })
    await this.phone.until(state.load())
    const { recordDate: day } = state.sale
    const before = this.#all.find((one) => one.id === id)!
    const entry = entryIn(before)
    this.#compare(state, entry)
    const product = this.#good(good)
    if (price % 3 > 0) {
      state.type(product.id, `${++this.#last}`)
      entry.set(product.id, { ...entry.get(product.id), bottles: this.#last })
    }
    if (!this.#review(state, entry, way, product.id, price)) return
    const sheet = this.#told(day, entry, this.#pay(state, shares) ?? paidIn(before))
    for (const trouble of tries) {
      const end = await this.phone.during(trouble, 'PUT /api/sales/daily-sales', () => state.submit())
      if (end === 'saved') this.#sheets.set(id, sheet)
      if (end && end !== 'unknown') return
      if (!end) break
    }
    // Nobody has told him: it is as before, or as he wanted it.
    await this.phone.pass()
    if (saleIn(this.#all.find((one) => one.id === id)!) === sheet) this.#sheets.set(id, sheet)
  }

  /** The phone lies there over midnight. */
  async night(time: string) {
    // Unsent entries are kept for four days.
    if (this.#nights++ < 3) await this.phone.sleepUntil(time)
  }

  /** What is told as saved is there, as it was shown. */
  look() {
    for (const [id, sheet] of this.#sheets) expect(saleIn(this.#all.find((one) => one.id === id)!)).toBe(sheet)
  }

  async close() {
    await this.phone.pass()
    for (const day of this.entries.keys()) {
      this.leave()
      const state = await this.#open(day)
      if (!state.sale.saving.locked && !isSold(this.entries.get(day))) continue
      for (let turn = 0; this.entries.has(day) && turn < 3; turn++) await this.send('on', 0, 0, undefined, ['none'])
      expect(this.entries.has(day)).toBe(false)
    }
    this.look()
    const untold = this.#all.slice(this.#known).filter(({ id }) => !this.#sheets.has(id))
    expect(untold.map(saleIn).filter((sale) => !this.#dropped.includes(sale))).toEqual([])
  }

  async #type(id: string, bottles: number) {
    const state = await this.#open()
    if (state.locked) return
    state.type(id, `${bottles}`)
    const entry = this.#entryOf(state)
    entry.set(id, { ...entry.get(id), bottles })
    await this.phone.pass(1000)
  }

  /** Answers whether he goes on to send it. */
  #review(state: SaleEntryState, entry: Entry, way: Way, id: string, price: number): boolean {
    if (state.review()) return false
    const isCorrected = way.endsWith('Corrected')
    const rows = state.sale.items.map((row) =>
      isCorrected && row.productId === id
        ? { ...row, unitPrice: price, totalAmount: amountOf({ rate: price, quantity: row.quantity }) }
        : row,
    )
    if (way === 'back') return false
    state.confirm(rows)
    for (const [good, { bottles, price: before }] of entry)
      entry.set(good, { bottles, price: bottles ? (isCorrected && good === id ? price : before) : undefined })
    return way.startsWith('on') && !state.sale.validateEntry()
  }

  #readPage({ sale, quantities }: SaleEntryState): string {
    const entry = new Map([...quantities].map(([id, bottles]) => [id, { bottles, price: sale.prices.get(id) }]))
    return this.#told(sale.recordDate, entry, sale.said)
  }

  /** At the last question. Cash is what the others leave. */
  #pay(state: SaleEntryState, shares: Shares): Paid | undefined {
    if (!shares) return undefined
    const total = state.sale.itemsTotal
    const of = (hundredths: number) => Math.floor((total * hundredths) / 100)
    const paid = { upi: of(shares.upi), card: of(shares.card), credit: of(shares.credit) }
    state.pay({ cash: total - paid.upi - paid.card - paid.credit, ...paid })
    return paid
  }

  async #open(day?: IsoDay): Promise<SaleEntryState> {
    if (!this.#page) {
      const state = new SaleEntryState(this.phone.app, this.shopId, { day })
      this.#page = { state, leave: state.saveOnLeaving() }
      await this.phone.until(state.load())
      this.#compare(state)
    }
    const { state } = this.#page
    if (state.sale.imageUrls.length === 0) state.sale.addImages(['/api/sales/register-photos/1'])
    return state
  }

  /** The page shows what he has typed for its day. */
  #compare({ quantities, sale }: SaleEntryState, entry = this.entries.get(sale.recordDate)) {
    const typed = [...(entry ?? [])].map(([id, { bottles }]) => [id, bottles] as const)
    const [shown, expected] = [[...quantities], typed].map((all) => all.filter(([, bottles]) => bottles).toSorted())
    expect(shown).toEqual(expected)
  }

  #entryOf({ sale: { recordDate } }: SaleEntryState): Entry {
    const entry = this.entries.get(recordDate) ?? new Map()
    this.entries.set(recordDate, entry)
    return entry
  }

  /** A new sheet holds it. */
  #isThere(sheet: string) {
    const found = this.#all.slice(this.#known).find((one) => !this.#sheets.has(one.id) && saleIn(one) === sheet)
    if (!found) expect.fail(`Told as saved, and nowhere: ${sheet}`)
    this.#sheets.set(found.id, sheet)
  }

  #told(day: IsoDay, entry: Entry, paid = ALL_CASH): string {
    const priceOf = (id: string) => this.goods.find(({ product }) => product.id === id)!.product.mrp ?? 0
    const sold = [...entry].map(([id, { bottles, price = priceOf(id) }]) => [id, { bottles, price }] as const)
    return told(day, new Map(sold), paid)
  }

  #good = (good: number) => this.goods[good % this.goods.length]!.product
  get #all() {
    return this.phone.world.get(DailySales).all
  }
}

const isSold = (entry: Entry = new Map()) => [...entry.values()].some(({ bottles }) => bottles)

const entryIn = ({ lines }: DailySale): Entry =>
  new Map(
    lines.map(({ productId = '', qty, amount }) => [
      productId,
      { bottles: qty, price: Math.round((amount / qty) * 100) / 100 },
    ]),
  )

/** Sold on credit stays so, then what the bank's machine says. Of less than was said to be paid, UPI is the first guess. */
function told(day: string, entry: Entry, { upi, card, credit }: Paid): string {
  const sold = [...entry].filter(([, { bottles }]) => bottles)
  const total = sold.reduce((sum, [, { bottles, price = 0 }]) => sum + bottles * price, 0)
  const onCredit = Math.min(credit, total)
  const byCard = Math.min(card, total - onCredit)
  const byUpi = Math.min(upi, total - onCredit - byCard)
  const lines = sold.map(([id, { bottles, price }]) => `${id.slice(-1)}: ${bottles} × ${price}`).toSorted()
  return [day, ...lines, `UPI ${byUpi}, card ${byCard}, credit ${onCredit}`].join(', ')
}

const paidIn = ({ paid, credit }: DailySale): Paid => ({ upi: paid?.upi ?? 0, card: paid?.card ?? 0, credit })

const saleIn = (sale: DailySale) => told(sale.day, entryIn(sale), paidIn(sale))

walk('typed sales', {
  shop: randomGoods.filter(({ length }) => length > 0),
  begin: async (goods) => new Typist(onShelf(goods), await Handset.of('9000000006')),
  steps: {
    type: [fc.nat(3), fc.boolean()],
    typeBack: [],
    day: [fc.integer({ min: 0, max: 2 })],
    send: [ways, fc.nat(3), fc.integer({ min: 1, max: 900 }), payments, tries],
    correct: [fc.nat(3), ways, fc.nat(3), fc.integer({ min: 1, max: 900 }), payments, tries],
    doubt: [fc.boolean()],
    leave: [],
    night: [fc.constantFrom('00:10', '09:00')],
    restart: [fc.boolean()],
  },
  often: { type: 5, send: 4 },
})

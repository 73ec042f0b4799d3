/*
 * Walks an owner through random days of typing, correcting, counting, approving and sending back
 * sale sheets over a troubled connection. The owner keeps his own record of what each sheet must
 * hold, changed only when a save is told or found to have happened, and look compares it with the
 * sheets in the simulated world. A save with an unclear end is kept as a doubt and sent again
 * later from its draft. close clears up these doubts first, then checks that no sheet was made
 * twice and that the shelves lost exactly what the approved sheets sold.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { type DailySale, DailySales, paidOf } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { Handset, type Trouble, tries } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { SaleDecisions } from '#data/sales/sales/SaleDecisions.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { CheckedSheet } from './CheckedSheet.ts'

/** Bottles by product id. */
type Sold = ReadonlyMap<string, number>
/**
 * One attempt for each trouble in the list, in that order; a clear end stops the rest.
 */
type Tries = readonly Trouble[]

/**
 * These paths tell the handset which request the trouble is meant for.
 */
const SHEETS = '/api/sales/daily-sales'
const RECORDS = '/api/sales/daily-records'

/** An owner who types sales, corrects his people's sheets, approves them and sends them back. */
class Owner {
  readonly phone: Handset
  readonly shopId: string
  readonly goods: readonly Stocked[]
  readonly shelves: ShelfWatch
  /** What each sheet must hold. */
  readonly sheets = new Map<string, Sold>()
  /** Typed, and nobody knows whether it has arrived. */
  #doubt: Sold | undefined
  /** Sent back, and nobody knows whether they have come again. */
  readonly #notAnew = new Set<string>()
  /**
   * How many sheets stood there before the walk; all after them are his.
   */
  readonly #known: number
  /**
   * The last number of bottles given out. It only grows, so #other never gives the same number
   * twice.
   */
  #last = 0

  /**
   * The phone must be set first, because #all reads the world through it.
   */
  constructor(goods: readonly Stocked[], phone: Handset) {
    this.phone = phone
    this.goods = goods
    this.shopId = phone.world.get(Shops).all[0]!.id
    this.shelves = new ShelfWatch(phone.world)
    this.shelves.others((shelves) => shelves.fill(this.shopId, goods))
    this.#known = this.#all.length
  }

  /** Each good a number, and a part of the money on credit. */
  async type(bottles: readonly number[], onCredit: number, tries: Tries) {
    const entry = new DailySalesProvider(this.phone.app, { shopId: this.shopId })
    const draft = await this.phone.until(entry.restoreDraft())
    // The draft on the phone and this record must agree on whether a sale is still in doubt.
    expect(draft?.sent?.isInDoubt ?? false).toBe(this.#doubt !== undefined)
    // While one is in doubt the new numbers are ignored: the restored draft goes out again as it
    // was, so that one sale doesn't become two.
    const typed = this.#doubt ?? this.#sold(bottles)
    if (!this.#doubt) {
      entry.setItems(typed, await this.#products())
      if (entry.items.length === 0) return
      // onCredit is a percentage. With a total of 540, 33 gives 17820, rounded and divided by 100:
      // 178.2 on credit and the rest in cash.
      const credit = Math.round(entry.itemsTotal * onCredit) / 100
      entry.pay({ cash: entry.itemsTotal - credit, card: 0, upi: 0, credit })
    }
    this.#doubt = (await this.#send(entry, typed, tries)) ? undefined : typed
  }

  /** What a salesman has photographed: two rows of one product, at a price with endless places, and no word of payment. */
  readSheet(good: number) {
    const { product } = this.#good(good)
    const bottles = this.#other(1)
    const line = { productId: product.id, name: product.name, brand: '', size: product.size, category: 'Whisky' }
    // Seven bottles give 377300 / 3 = 125766.67, rounded to 125767, so 1257.67: an amount that
    // doesn't divide evenly by the bottles.
    const amount = Math.round((bottles * 53_900) / 3) / 100
    const lines = [
      { ...line, qty: bottles, amount },
      { ...line, qty: 1, amount: 180 },
    ]
    const day = this.phone.clock.now().toISOString().slice(0, 10) as DailySale['day']
    const sum = Math.round((amount + 180) * 100) / 100
    const sheet = { shopId: this.shopId, day, amount: sum, lines, isSplit: false }
    const { id } = this.phone.world.get(DailySales).add(sheet)
    // Both rows are of one product, so the record holds their sum.
    this.sheets.set(id, new Map([[product.id, bottles + 1]]))
  }

  /** `isLate`: a colleague has counted a row of it since it was opened. */
  async correct(which: number, good: number, bottles: number, isLate: boolean, tries: Tries) {
    const id = this.#pick(which, ['pending', 'approved'])
    if (!id) return
    const { data: edited } = (await this.phone.until(dailySale(this.phone.app.get(ApiClient), id)))!
    const entry = new DailySalesProvider(this.phone.app, { shopId: this.shopId, edited })
    // Only one product changes; the others keep the numbers they had.
    const now = new Map(this.sheets.get(id)!).set(this.#good(good).product.id, this.#other(bottles))
    entry.setItems(now, await this.#products())
    if (entry.items.length === 0) return
    // The colleague must count after the sheet was loaded above, or this page wouldn't be out of
    // date. Approved sheets aren't counted, and then the correction goes on as usual.
    const hasChanged = isLate && this.#count(id)
    for (const trouble of tries) {
      const end = await this.phone.during(trouble, `PUT ${SHEETS}`, () => entry.submit())
      // What he has counted must stand, whatever this page says.
      if (hasChanged) return
      if (end === 'saved') this.sheets.set(id, now)
      if (end && end !== 'unknown') return
      if (!end) break
    }
    // Reached only when no try had a clear end.
    await this.#settle(id, now)
  }

  async count(which: number, row: number, roughly: number, tries: Tries) {
    const bottles = this.#other(roughly)
    const sheet = await this.#open(which)
    // A sheet without rows gives an index of NaN and so no line, which ends the step.
    const line = sheet?.panktiyan[row % sheet.panktiyan.length]
    if (!sheet || !line) return
    const [good, before] = [String(line.product_id), Number(line.quantity)]
    const sold = this.sheets.get(sheet.id)!
    // The product may lie in several rows, so only this row's share is exchanged: 8 in all, with a
    // row of 7 counted as 12, makes 8 - 7 + 12 = 13.
    const now = new Map(sold).set(good, sold.get(good)! - before + bottles)
    for (const trouble of tries) {
      const end = await this.phone.during(trouble, `PATCH ${RECORDS}`, () => sheet.gintiBhejo(String(line.id), bottles))
      if (end === 'saved') this.sheets.set(sheet.id, now)
      if (end && end !== 'unknown') return
      if (!end) break
    }
    await this.#settle(sheet.id, now)
  }

  async approve(which: number, tries: Tries) {
    const sheet = await this.#open(which)
    if (!sheet) return
    // Approval needs enough bottles on the shelf for each product; those with 0 sold don't matter.
    // It is worked out before the first try, because an approval changes the shelves.
    const hasAll = [...this.sheets.get(sheet.id)!].every(
      ([good, sold]) => !sold || sold <= this.shelves.bottles(this.shopId, good)!,
    )
    for (const trouble of tries) {
      const end = await this.phone.during(trouble, `POST ${RECORDS}`, () => sheet.manzoorKaro())
      if (end === 'saved') expect(this.#sheet(sheet.id).status).toBe('approved')
      // Only a try without trouble has an end that can be foretold.
      if (trouble === 'none' && end && end !== 'unknown') expect(end).toBe(hasAll ? 'saved' : 'refused')
      if (end !== 'unknown') break
    }
    await this.phone.pass()
  }

  /** Sends a sheet back, and enters it anew. */
  async sendBack(which: number, tries: Tries) {
    const id = this.#pick(which, ['pending'])
    if (!id) return
    await this.phone.until(this.phone.app.get(SaleDecisions).sendBack(new SureSave(this.phone.app), id, 'No'))
    await this.phone.pass(60_000)
    // The sheet sent back stays in the record with its bottles, and the new entry joins it under
    // its own id.
    await this.#enterAnew(id, tries)
  }

  /**
   * The number may be negative, so the shelf can also shrink behind his back.
   */
  deliver(good: number, bottles: number) {
    this.shelves.others((shelves) => shelves.move(this.shopId, this.#good(good).product.id, bottles))
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)

  /** Each sheet holds what it must, and its payment. */
  async look() {
    await this.phone.pass(60_000)
    for (const [id, sold] of this.sheets) {
      const sheet = this.#sheet(id)
      expect(toldOf(bottlesOf(sheet))).toEqual(toldOf(sold))
      const { cash, upi, card = 0 } = paidOf(sheet) as ReturnType<typeof paidOf> & { card?: number }
      const paid = [cash, upi, card, sheet.credit]
      const sum = Math.round(sheet.lines.reduce((all, { amount }) => all + amount, 0) * 100) / 100
      // The amount must be the sum of the rows, and no part of the payment may fall below 0.
      expect([sheet.amount, Math.min(0, ...paid)]).toEqual([sum, 0])
      // Photographed sheets come without a payment, so the parts are added up only where there is
      // one.
      if (sheet.paid) expect(paid.reduce((all, one) => all + one)).toBeCloseTo(sum, 5)
    }
  }

  async close() {
    await this.phone.pass()
    // The empty list is never used: with a doubt open, type sends the kept draft once more.
    if (this.#doubt) await this.type([], 0, ['none'])
    for (const id of this.#notAnew) await this.#enterAnew(id, ['none'])
    await this.look()
    // A sale saved twice after a lost answer would show here as one sheet too many.
    expect(this.#all.length - this.#known).toBe(this.sheets.size)
    const taken = new Map<string, number>()
    // Bookings out of the shelf are negative, hence the minus: a change of -3 counts as 3 taken.
    for (const { productId, change } of this.shelves.booked) taken.set(productId, (taken.get(productId) ?? 0) - change)
    const approved = [...this.sheets.keys()].filter((id) => this.#sheet(id).status === 'approved')
    const sold = new Map<string, number>()
    for (const id of approved)
      for (const [good, bottles] of this.sheets.get(id)!) sold.set(good, (sold.get(good) ?? 0) + bottles)
    expect(toldOf(taken)).toEqual(toldOf(sold))
  }

  async #enterAnew(id: string, tries: Tries) {
    const { data: edited } = (await this.phone.until(dailySale(this.phone.app.get(ApiClient), id)))!
    const entry = new DailySalesProvider(this.phone.app, { shopId: this.shopId, edited })
    const sold = this.sheets.get(id)!
    const draft = await this.phone.until(entry.restoreDraft())
    // A draft in doubt already holds its rows and must go out unchanged.
    if (!draft?.sent?.isInDoubt) entry.setItems(sold, await this.#products())
    if (entry.items.length === 0) return
    // Noted before sending and struck off only after a clear end, so that close can finish what is
    // left.
    this.#notAnew.add(id)
    if (await this.#send(entry, sold, tries)) this.#notAnew.delete(id)
  }

  /** Answers whether it is clear what has become of it. */
  async #send(entry: DailySalesProvider, sold: Sold, tries: Tries): Promise<boolean> {
    // He knows that each is another sale.
    answerWritten(this.phone.app, false)
    for (const trouble of tries) {
      const end = await this.phone.during(trouble, `POST ${SHEETS}`, () => entry.submit())
      if (end === 'saved') this.#told(sold)
      // A refusal is clear too and answers true; an undefined end answers false, like tries that
      // have run out.
      if (end !== 'unknown') return end !== undefined
    }
    return false
  }

  /** A new sheet stands there, with these bottles. */
  #told(sold: Sold) {
    // The server's id isn't used, so the new sheet is known by its bottles and by not being in the
    // record yet.
    const isIt = (one: DailySale) => !this.sheets.has(one.id) && String(toldOf(bottlesOf(one))) === String(toldOf(sold))
    const sheet = this.#all.slice(this.#known).find(isIt)
    if (!sheet) expect.fail(`Told as saved, and nowhere: ${toldOf(sold)}`)
    this.sheets.set(sheet.id, sold)
  }

  /** Nobody has told him: it is the old sheet, or the new one. */
  async #settle(id: string, now: Sold) {
    // Time must pass first, so that a request still under way can arrive before the sheet is read.
    // If the new bottles aren't there, the old record stands.
    await this.phone.pass()
    if (String(toldOf(bottlesOf(this.#sheet(id)))) === String(toldOf(now))) this.sheets.set(id, now)
  }

  async #open(which: number) {
    const id = this.#pick(which, ['pending'])
    if (!id) return undefined
    const sheet = new CheckedSheet(this.phone.app, id)
    await this.phone.until(sheet.load.load())
    return sheet
  }

  /** A colleague finds one bottle more. */
  #count(id: string): boolean {
    const sheet = this.#sheet(id)
    const [line] = sheet.lines
    if (sheet.status !== 'pending') return false
    // Goes straight into the world and not through the phone, as another person's change would.
    this.phone.world.get(DailySales).count(sheet, line!, line!.qty + 1)
    this.sheets.set(id, bottlesOf(sheet))
    return true
  }

  #pick(which: number, statuses: readonly DailySale['status'][]) {
    const own = [...this.sheets.keys()].filter((id) => statuses.includes(this.#sheet(id).status))
    // With no fitting sheet the index is NaN and the answer undefined, which ends the step in each
    // caller.
    return own[which % own.length]
  }

  async #products() {
    const list = new ProductProvider(this.phone.app)
    await this.phone.until(list.loadProducts({ shopId: this.shopId, limit: 4000 }))
    return list.products
  }

  #sold = (bottles: readonly number[]): Sold =>
    new Map(bottles.slice(0, this.goods.length).map((many, at) => [this.goods[at]!.product.id, this.#other(many)]))
  /** As many as no other sheet has: of two that are the same, nobody could tell which has arrived. */
  #other = (bottles: number) => (bottles > 0 ? ++this.#last : 0)
  /**
   * Wraps around, so any number fits a shop with at least one good.
   */
  #good = (good: number) => this.goods[good % this.goods.length]!
  #sheet = (id: string) => this.#all.find((one) => one.id === id)!
  get #all() {
    return this.phone.world.get(DailySales).all
  }
}

/**
 * Rows of one product are added together, so a sheet of 7 and 1 compares equal to a record of 8.
 */
function bottlesOf({ lines }: Pick<DailySale, 'lines'>): Sold {
  const sold = new Map<string, number>()
  for (const { productId = '', qty } of lines) sold.set(productId, (sold.get(productId) ?? 0) + qty)
  return sold
}

/**
 * Products with 0 bottles are dropped and the rest sorted, so neither a 0 nor the order of rows
 * makes a difference. An id ending in b with 3 bottles becomes "b: 3".
 */
const toldOf = (sold: Sold) => [...sold].flatMap(([id, many]) => (many ? `${id.slice(-1)}: ${many}` : [])).toSorted()

const which = fc.nat(3)
const good = fc.nat(2)

// Empty shops are filtered out because goods are picked by remainder, which needs at least one.
walk('typed and corrected sheets', {
  shop: randomGoods.filter(({ length }) => length > 0),
  begin: async (goods) => new Owner(onShelf(goods), await Handset.of('9000000001')),
  steps: {
    type: [fc.array(fc.nat(2), { minLength: 1, maxLength: 4 }), fc.constantFrom(0, 0, 33, 100), tries],
    readSheet: [good],
    correct: [which, good, fc.nat(3), fc.boolean(), tries],
    count: [which, good, fc.nat(5), tries],
    approve: [which, tries],
    sendBack: [which, tries],
    deliver: [good, fc.integer({ min: -9, max: 99 })],
    restart: [fc.boolean()],
  },
  often: { type: 2, approve: 2, correct: 2 },
})

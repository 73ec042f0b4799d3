/*
 * Plays random working days of one salesman against a test phone and its server, and checks that
 * photographed pages are neither lost nor sold twice. Steps work through the start page, which is
 * built when needed and dropped at a restart, so they ask for it anew instead of holding it. A
 * page goes from the register to a photo, into the sale that is open, and out of `taken` once it
 * is booked or found to be booked. Booking compares the screen with the server's books; at the end
 * the remaining sales are booked too and no page may be left over.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { type PaperRegister, paperRows, sizeOnLabel } from '#core/randomDays/PaperRegister.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { SaleKeeper } from '#core/randomDays/SaleKeeper.ts'
import { walk } from '#core/randomDays/walk.ts'
import { findUnreviewed } from '#data/sales/smart-sale/findUnreviewed.ts'
import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { isUnconfirmed } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { SmartSaleDraftService } from '#data/sales/smart-sale/SmartSaleDraftService.ts'
import { type SaleChecks, warningsOf } from '#data/sales/smart-sale/saleChecks.ts'
import { soldRows } from '#data/sales/smart-sale/soldRows.ts'
import { ResultState } from './result/ResultState.ts'
import { StartState } from './StartState.ts'

/** A salesman who photographs one size and kind after the other, and comes and goes meanwhile. */
class Salesman extends SaleKeeper {
  /** Pages that lie photographed on the phone, with the day of their sale. */
  readonly taken = new Map<string, string>()
  /**
   * Numbers the notes, so that a sheet in the books can be found again by its note alone.
   */
  #notes = 0
  /**
   * The start page in use, undefined until a step needs it. Steps that wait compare it with the
   * page they began on, since a restart may have come between.
   */
  #page: StartState | undefined

  constructor(...given: ConstructorParameters<typeof SaleKeeper>) {
    super(...given)
    this.phone.onRestart = () => {
      this.#page = undefined
    }
  }

  async photograph(rows: Parameters<PaperRegister['write']>[0]) {
    await this.#take(this.register.write(rows))
  }

  async photographAnew() {
    const page = this.toComeAgain.find((one) => !this.taken.has(one))
    if (page) await this.#take(page)
  }

  async size(size: string) {
    const page = await this.#start()
    if (page.category === 'non_beer') await this.phone.until(page.chooseSize(size))
    await this.phone.pass(1000)
  }

  async kind(category: 'beer' | 'non_beer') {
    await this.phone.until((await this.#start()).chooseCategory(category))
    await this.phone.pass(1000)
  }

  /** Goes on with another sale that he has begun. */
  async draft(which: number) {
    const page = await this.#start()
    // With 2 drafts, 3 leads to index 1. With none, the remainder is NaN, the lookup gives
    // undefined and nothing is resumed.
    const one = page.otherDrafts[which % page.otherDrafts.length]
    if (one) await this.phone.until(page.resume(one))
  }

  async read(trouble: Trouble) {
    const { work } = await this.#start()
    if (!work || work.photos.length === 0 || work.hasRows) return
    // Such pages would give fewer rows than the paper has, and #review pairs the two by their
    // place.
    if (this.#leavesOut(work, this.#pagesOf(work))) return
    await this.phone.during(trouble, 'POST /api/sales/smart-sale/process', () => work.read())
    await this.phone.pass(1000)
  }

  /** What the server has read, though the phone got no answer. */
  async recover() {
    const page = await this.#start()
    if (!page.work || page.work.hasContent || page.work.isReading) return
    const found = await this.phone.until(findUnreviewed(this.phone.app))
    // A result with a page that is booked already is left alone, as taking it would bring the same
    // bottles up for sale again.
    if (!found || this.register.readFrom.get(found.result.saleRecordId!)!.some(this.stands)) return
    const { shopId, shopName, day, category, size, result } = found
    const work = await this.phone.until(page.select({ shop: { id: shopId, name: shopName }, day, category, size }))
    if (!work || this.#leavesOut(work, this.register.readFrom.get(result.saleRecordId!)!)) return
    work.take(result)
    await this.phone.pass(1000)
  }

  async book(tries: readonly Trouble[]) {
    const page = await this.#start()
    const { work } = page
    // Each trouble is one more try at the same sale. Once a booking has led to another sale, or a
    // restart has dropped the page, the remaining tries are skipped.
    for (const trouble of tries) if (this.#page === page && page.work === work) await this.#book(page, trouble)
  }

  /** What is open here stands open in another window, too, and goes out from there; then from here. */
  async bookTwice(trouble: Trouble) {
    const page = await this.#start()
    const { work } = page
    const draft = (await this.#drafts()).find(({ key, resultJson }) => resultJson && work?.liesUnder(key))
    if (!draft || !work?.hasRows || isUnconfirmed(work.review)) return
    const pages = this.#pagesOf(work)
    const app = this.phone.openWindow()
    const other = new StartState(app)
    await this.phone.until(other.start())
    await this.phone.until(other.resume(draft))
    await this.#book(other, trouble, app)
    if (this.#page !== page) return
    // What isn't on the shelf any more he is told first.
    const isBooked = pages.every(this.stands) && this.areThere(work.result!.saleRecordId!)
    await this.#book(page, 'none')
    if (isBooked) expect(work.hasEnded, 'both windows say that it is sent').toBe(true)
  }

  async #book(page: StartState, trouble: Trouble, app = this.phone.app) {
    const { work } = page
    if (!work?.hasRows || work.isReading || !work.result) return
    const pages = this.#pagesOf(work)
    const state = new ResultState(app, work, work.result)
    const end = state.start()
    // Whether the sale is locked is known only after this, and the next lines depend on it.
    await state.entry.ready
    // He looks, and writes it anew where it hasn't arrived.
    if (state.isLocked && trouble !== 'none') {
      await this.phone.until(state.entry.look())
      if (state.entry.known === 'missing') await this.phone.until(state.entry.correct())
    }
    // A locked sale goes out as it was, with its old note; only an open one is compared with the
    // paper and gets a new note.
    if (!state.isLocked) {
      this.#review(state, pages)
      state.pay({ notes: `Note ${++this.#notes}` })
    }
    // These are read before sending, which can lock the sale and take its bottles from the stock.
    const { total } = state
    const isNew = !state.isLocked
    const areThere = this.areThere(work.result.saleRecordId!)
    const questions = {
      warn: async () => {},
      confirm: async ({ exceeding, mismatched }: SaleChecks) => {
        if (areThere) expect(exceeding, 'there are enough bottles').toEqual([])
        return exceeding.length + mismatched.length === 0
      },
    }
    // Asked whether this was written before, he says yes as soon as one of the pages is in the
    // books.
    answerWritten(app, () => pages.some(this.stands))
    await this.phone.during(trouble, 'POST /api/sales/smart-sale/finalize', () => state.submit(questions))
    // The first try has come meanwhile: he reads that, and taps "Done".
    if (state.entry.known === 'cameAsFirst') await this.phone.until(state.submit(questions))
    end()
    if (state.entry.saving.state === 'saved') {
      const { notes } = state.payment
      // None would mean that the sale was lost though the screen says saved, two that a repeated
      // try was booked twice.
      const sheets = this.phone.world.get(DailySales).all.filter((one) => one.notes === notes)
      expect(sheets.length, 'what he reads is what is in the books').toBe(1)
      // Of a row that was read as another product nobody knows what has come since.
      if (isNew && state.edits.products.size === 0) expect(areThere, 'more were sold than there are').not.toBe(false)
      for (const one of pages) {
        expect(this.taken.get(one) ?? work.day).toBe(work.day)
        this.taken.delete(one)
      }
      // A sale whose pages all stand in the books is known to the keeper already and must not be
      // added again.
      if (!pages.every(this.stands)) this.booked(work.day, pages)
      expect(this.sales.findLast((sale) => sale.pages.includes(pages[0]!))!.text).toContain(`₹${total}`)
      if (this.#page === page) await this.phone.until(page.startAnew())
    }
    if (state.entry.saving.there) {
      for (const one of pages) if (this.stands(one)) this.taken.delete(one)
      if (this.#page === page) await this.phone.until(page.startAnew())
    }
    await this.phone.pass(1000)
  }

  /** Each page that isn't booked lies in one sale, and no other. */
  async look() {
    const drafts = (await this.#drafts()).filter(({ isAside }) => !isAside)
    for (const page of this.taken.keys()) {
      // #take builds the path as name, space, size. The space keeps a name from matching a longer
      // one that begins with it.
      const holding = drafts.filter(({ photoPaths }) => photoPaths.some((path) => path.startsWith(`${page} `)))
      expect(holding.length, `${page} lies in ${holding.map(({ category, size }) => `${category} ${size}`)}`).toBe(1)
    }
  }

  async close() {
    await this.phone.pass()
    // 1000 more of each product, so that missing bottles don't hold up the last sales.
    for (const at of this.register.goods.keys()) this.deliver(at, 1000)
    // Drafts are fetched again each turn, since a booking removes one. Twelve turns are the limit;
    // a page that is still unsold then shows up in the check of `taken`.
    for (let turn = 0; turn < 12; turn++) {
      const [draft] = (await this.#drafts()).filter((one) => !one.isAside && (one.photoPaths.length || one.resultJson))
      if (!draft) break
      const page = await this.#start()
      await this.phone.until(page.resume(draft))
      if (page.size && !page.work!.hasRows) await this.phone.until(page.chooseSize(page.size))
      await this.read('none')
      await this.book(['none'])
    }
    expect([...this.taken.keys()]).toEqual([])
    this.compare()
  }

  async #take(name: string) {
    const { work } = await this.#start()
    // What he has put aside is in the books.
    if (!work || work.isAside || work.photos.length >= 5 || work.isReading || isUnconfirmed(work.review)) return
    const file = this.register.photograph(name)
    const path = `${name} ${file.size}`
    await this.phone.until(this.phone.app.platform.files.write(path, file))
    work.setPhotos([...work.photos, { path, file, isKeptAnyway: false }])
    // The day is kept for #book, which checks that the page is sold on that day.
    this.taken.set(name, work.day)
    await this.phone.pass(1000)
  }

  /** He has the paper beside him. */
  #review(state: ResultState, pages: readonly string[]) {
    for (const [at, { product, bottles }] of this.register.rowsOf(pages).entries()) {
      if (!state.result.extractedItems[at]) continue
      if (bottles > 0 && state.productIdOf(at) !== product.id) {
        const { id: productId, name: brandName, mrp: price = 0 } = product
        state.pickAlternative(at, { productId, brandName, price, confidence: 1 })
      }
      if (state.edits.quantities.get(at) !== bottles) state.count(at, bottles)
      state.edits.verify(at)
    }
    // Confirmed warnings are skipped because a second toggle would take the confirmation back.
    for (const row of soldRows(state.reviewed))
      for (const { text, mustBeConfirmed, isConfirmed } of warningsOf(state.reviewed, row))
        if (mustBeConfirmed && !isConfirmed) state.edits.toggleWarning(row.rowId, text)
    state.fillCash()
  }

  /** Rows of other sizes stay out, and he is told so. */
  #leavesOut({ size: chosen }: SaleWork, pages: readonly string[]): boolean {
    const sizes = this.register.rowsOf(pages).map(({ product }) => sizeOnLabel(product))
    // With 180ML chosen, one row of a 750ML product is enough for true. Without a chosen size
    // nothing is left out, and products without a size on the label don't count.
    return chosen !== undefined && sizes.some((size) => size && size !== chosen)
  }

  /**
   * A sale taken over from the server may have no photos here, so its pages come from the record
   * it was read from. Without photos a result must be there.
   */
  #pagesOf = ({ photos, result }: SaleWork) =>
    photos.length
      ? photos.map(({ file }) => this.register.pageOf(file))
      : this.register.readFrom.get(result!.saleRecordId!)!

  async #start() {
    if (!this.#page) {
      this.#page = new StartState(this.phone.app)
      await this.phone.until(this.#page.start())
    }
    return this.#page!
  }

  #drafts = async () => (await this.phone.until(this.phone.app.get(SmartSaleDraftService).own()))!
}

// The second product is a copy of the first with another size: "750ml" becomes "750ml can". Empty
// lists are filtered out before, so `first` is there.
walk('photographed sales', {
  // Cans of the first one stand beside it.
  shop: randomGoods
    .filter(({ length }) => length > 0)
    .map(([first, ...others]) => [
      ...[first!, { ...first!, size: first!.size.replace(/(?<=ml)$/i, ' can') }],
      ...others,
    ]),
  begin: async (goods) => new Salesman(onShelf(goods), await Handset.of('9000000007')),
  steps: {
    photograph: [paperRows],
    photographAnew: [],
    size: [fc.constantFrom('750ML', '180ML')],
    kind: [fc.constantFrom('beer', 'non_beer')],
    draft: [fc.nat(3)],
    read: [troubles],
    recover: [],
    book: [tries],
    bookTwice: [troubles],
    reject: [fc.nat(3)],
    deliver: [fc.nat(3), fc.integer({ min: -9, max: 20 })],
    enterDelivery: [fc.nat(5)],
    night: [],
    restart: [fc.boolean()],
  },
  often: { photograph: 3, read: 4, book: 4 },
})

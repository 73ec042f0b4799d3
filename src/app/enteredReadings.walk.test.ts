import fc from 'fast-check'
import { runInAction } from 'mobx'
import { expect, vi } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { AiEntryState } from '#classic/features/sales/ai-sales-entry/AiEntryState.ts'
import { makeSummary } from '#classic/features/sales/sales-summary/makeSummary.ts'
import { SalesSummaryState } from '#classic/features/sales/sales-summary/SalesSummaryState.ts'
import type { summariseReading } from '#classic/features/sales/sales-summary/screens.ts'
import type { App } from '#core/App.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { paperRows, sizeOnLabel } from '#core/randomDays/PaperRegister.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { SaleKeeper } from '#core/randomDays/SaleKeeper.ts'
import { walk } from '#core/randomDays/walk.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { enteredReadings } from '#data/sales/smart-sale/enteredReadings.ts'

const summary = vi.hoisted(() => vi.fn<typeof summariseReading>())
vi.mock('#classic/features/sales/sales-summary/screens.ts', async (original) => ({
  ...(await original<object>()),
  summariseReading: summary,
}))

type Rows = Parameters<SaleKeeper['register']['write']>[0]
type Read = Parameters<typeof summariseReading>[0]

const APPLY = { method: 'POST', path: '/api/sales/smart-sale/apply' }
const HOUR_MS = 3_600_000
/** Longer than any page waits for its answer. */
const LATE_MS = 400_000

/** A salesman who has pages read, and checks and books them now or later. */
class Enterer extends SaleKeeper {
  /** What was read, and on which day; `isOpen` until its sale is booked. */
  readonly readings = new Map<string, { pages: readonly string[]; day: string; isOpen: boolean }>()
  /** What he does when rows are shown; undefined: he goes back. */
  #will: Trouble | undefined
  #entry: AiEntryState | undefined
  /** Whether such goods are of the sale that he has chosen. */
  #fits: (product: { category: string; name: string; size: string }) => boolean = () => false
  #end = () => {}
  /** From the rows that he checks. */
  #goBack = () => {}
  #isSending = false
  /** Of which reading he has sent what. */
  readonly #noted = new Map<string, string>()
  #checking = ''

  constructor(...given: ConstructorParameters<typeof SaleKeeper>) {
    super(...given)
    this.phone.onRestart = () => {
      this.#entry = undefined
    }
    summary.mockReset().mockImplementation((read) => this.#check(read).finally(() => this.#goBack()))
  }

  async visit(category: 'Beer' | 'Whisky', size: string, will: Trouble | undefined) {
    const { app, clock } = this.phone
    this.#end()
    this.#will = will
    const isBeer = category === 'Beer'
    this.#fits = (one) => (one.category === 'Beer') === isBeer && (isBeer || sizeOnLabel(one) === size)
    await this.phone.until(app.get(ShopSelectionProvider).ensureLoaded())
    const date = businessToday(new Date(clock.now().getTime() - 4 * HOUR_MS)) as BookingDay
    this.#answer(app)
    const entry = new AiEntryState(app, { category, size: category === 'Beer' ? '' : size, date }, () => {
      this.#entry = undefined
    })
    this.#entry = entry
    this.#end = entry.start()
    await this.#rest()
  }

  /** `isMore`: with the photos that lie there. */
  async read(rows: Rows, isMore: boolean, will: Trouble | undefined) {
    const goods = this.register.goods.flatMap(({ product }, at) => (this.#fits(product) ? at : []))
    if (goods.length === 0) return
    const page = this.register.write(rows.map((row) => ({ ...row, good: goods[row.good % goods.length]! })))
    await this.#read([this.register.photograph(page)], isMore, will)
  }

  async readAnew(will: Trouble | undefined) {
    const open = [...this.readings.values()].flatMap(({ isOpen, pages }) => (isOpen ? pages : []))
    // Under beer nobody could add a whisky that wasn't recognised.
    const isOfSale = (page: string) => this.register.rowsOf([page]).every(({ product }) => this.#fits(product))
    const page = this.toComeAgain.find((one) => !open.includes(one) && isOfSale(one))
    if (page) await this.#read([this.register.photograph(page)], false, will)
  }

  async check(which: number, will: Trouble | undefined) {
    const entry = this.#entry
    const ready = entry?.ready[which % entry.ready.length]
    if (!entry || !ready) return
    this.#will = will
    entry.check(ready)
    await this.#rest()
  }

  async close() {
    await this.phone.pass()
    for (const at of this.register.goods.keys()) this.deliver(at, 1000)
    for (let turn = 0; turn < 14 && (await this.#kept()).length > 0; turn++) await this.visit('Whisky', '90ML', 'none')
    expect(await this.#kept()).toEqual([])
    expect([...this.readings.values()].filter(({ isOpen }) => isOpen)).toEqual([])
    this.compare()
  }

  /** He has the paper beside him, and knows whether that reading is in the books. */
  #answer(app: App) {
    const already = app.get(AlreadyWritten)
    const whyNot = AlreadyWritten.prototype.whyNot.bind(already)
    already.whyNot = (jobId, find) => {
      answerWritten(app, (there) => {
        // What came late he knows by his own note.
        const { notes = '' } = this.phone.world.get(DailySales).all.find(({ id }) => id === there.id) ?? {}
        const checked = this.#isSending ? this.#checking : jobId
        if (this.#noted.get(notes) === checked) {
          this.#arrived(checked)
          return true
        }
        if (this.#isSending) return this.#isPart(this.#noted.get(notes))
        const ready = this.#entry?.ready.find((one) => one.jobId === jobId)
        const isThere = this.register.readFrom.get(ready?.result.saleRecordId ?? '')?.every(this.stands) ?? false
        const reading = this.readings.get(jobId)
        if (isThere && reading) reading.isOpen = false
        return isThere
      })
      return whyNot(jobId, find)
    }
  }

  /** Of what he sends: pages that he had given up, and has photographed again with others. */
  #isPart(jobId = ''): boolean {
    const [part, whole] = [this.readings.get(jobId), this.readings.get(this.#checking)!]
    if (!part?.pages.every((page) => whole.pages.includes(page))) return false
    this.#arrived(jobId)
    whole.pages = whole.pages.filter((page) => !this.stands(page))
    return true
  }

  async #read(photos: readonly File[], isMore: boolean, will: Trouble | undefined) {
    const entry = this.#entry
    if (entry?.phase !== 'upload' || entry.photos.length > 4) return
    this.#will = will
    runInAction(() => Object.assign(entry, { photos: isMore ? [...entry.photos, ...photos] : photos }))
    await this.phone.until(entry.process())
    await this.#rest()
  }

  async #check(read: Read) {
    const { app, world } = this.phone
    const pages = this.register.readFrom.get(read.result.saleRecordId!)!
    // Read once more, with others.
    for (const reading of this.readings.values())
      if (reading.pages.every((one) => pages.includes(one))) reading.isOpen = false
    const reading = this.readings.get(read.jobId) ?? { pages, day: read.day, isOpen: true }
    this.readings.set(read.jobId, reading)
    const made = await makeSummary(app, { of: 'reading', ...read })
    if (made === 'booked') {
      expect(pages.map(this.stands), 'told as saved').toEqual(pages.map(() => true))
      return 'submitted'
    }
    const state = new SalesSummaryState(app, made)
    this.#goBack = state.entry!.keepOnLeaving()
    await state.entry!.ready
    const sent = state.jobId
    // What had to be settled first may have been a part of it. On its way it stays as it is, whatever is sent back.
    if (!state.isLocked || sent !== read.jobId) reading.pages = pages.filter((one) => !this.stands(one))
    reading.isOpen = reading.pages.length > 0
    if (!reading.isOpen) return 'submitted'
    const will = this.#will
    if (!will) return undefined
    this.#will = 'none'
    // He looks, and writes it anew where it hasn't arrived.
    if (state.isLocked && sent === read.jobId && will !== 'none') {
      await state.entry!.look()
      if (state.entry!.known === 'missing') await state.entry!.correct()
    }
    if (!state.isLocked) {
      if (!this.#correct(state, pages)) return undefined
      state.write(`Note ${this.#noted.size}`)
      this.#noted.set(state.remark, read.jobId)
    }
    if (will === 'answer lost') world.switches.fail({ ...APPLY, cut: true })
    if (will === 'never arrives') world.switches.fail({ ...APPLY, status: 504 })
    // What was corrected may be refused, and the first try taken all the same.
    if (will === 'refused' && !state.isLocked) world.switches.fail({ ...APPLY, status: 422 })
    if (will === 'arrives late') world.switches.delay({ ...APPLY, before: true, ms: LATE_MS })
    this.#isSending = true
    this.#checking = read.jobId
    let end = await state.submit(async () => true)
    // He goes on with what his sheets lack.
    if (state.entry!.saving.there?.rest) end = await state.submit(async () => true)
    // The first try has come meanwhile: he reads that, and taps "Done".
    if (end !== true && state.entry!.known === 'cameAsFirst') end = await state.submit(async () => true)
    this.#isSending = false
    const isThere = state.entry!.saving.there !== undefined
    if (end !== true && !isThere && !state.hasEarlierSale) return undefined
    if (end === true) {
      const sheets = world.get(DailySales).all.filter(({ notes }) => notes === state.remark)
      expect(sheets.length, 'what he reads is what is in the books').toBe(1)
    }
    if (!isThere) this.#arrived(sent)
    return end === true || isThere ? 'submitted' : undefined
  }

  #arrived(jobId: string) {
    const reading = this.readings.get(jobId)!
    reading.isOpen = false
    this.booked(reading.day, reading.pages)
  }

  /** He has the paper beside him. false: of something the shop has too little, so he can't enter it. */
  #correct(state: SalesSummaryState, pages: readonly string[]): boolean {
    const rows = pages.flatMap((page) =>
      this.register.rowsOf([page]).map((row) => (this.stands(page) ? { ...row, bottles: 0 } : row)),
    )
    // What he has added before a try that he corrects now.
    for (const { key } of state.items.filter(({ isAdded }) => isAdded)) state.remove(key)
    for (const [at, { product, bottles: quantity, price }] of rows.entries()) {
      const item = state.items.find(({ key }) => key === `${at}`)
      if (item && quantity > 0 && item.productId !== product.id)
        state.pick(item.key, { productId: product.id, brandName: product.name, price })
      if (item) state.edit(item.key, { quantity, leakage: 0, rate: undefined })
    }
    for (const [at, { product, bottles, price }] of rows.entries()) {
      if (bottles === 0 || state.items.some(({ key }) => key === `${at}`)) continue
      const same = state.items.find(({ productId }) => productId === product.id)
      if (!same) state.add(product.id, bottles)
      const key = same?.key ?? `+${product.id}`
      state.edit(key, { quantity: bottles + (same?.quantity ?? 0), leakage: 0, rate: price })
    }
    const isWhole = state.quantity === rows.reduce((sum, { bottles }) => sum + bottles, 0)
    if (!isWhole)
      expect(this.hasEnough(pages.filter((one) => !this.stands(one))), 'something can’t be entered').toBe(false)
    return isWhole
  }

  #kept = async () => (await this.phone.until(enteredReadings(this.phone.app)))!

  async #rest() {
    for (let turn = 0; turn < 8 || this.#isSending; turn++) {
      await this.phone.pass(10_000)
      for (let n = 0; n < 40; n++) await new Promise((done) => setImmediate(done))
    }
    this.phone.world.switches.clear()
  }
}

/** What comes late when another try is through is booked twice most easily. */
const will = fc.option(fc.oneof({ weight: 3, arbitrary: troubles }, fc.constant<Trouble>('arrives late')), {
  nil: undefined,
})
walk('entered readings', {
  shop: randomGoods.filter(({ length }) => length > 0),
  begin: async (goods) => new Enterer(onShelf(goods), await Handset.of('9000000007')),
  steps: {
    visit: [fc.constantFrom('Beer', 'Whisky'), fc.constantFrom('750ML', '180ML'), will],
    read: [paperRows, fc.boolean(), will],
    readAnew: [will],
    check: [fc.nat(2), will],
    reject: [fc.nat(3)],
    deliver: [fc.nat(3), fc.integer({ min: -9, max: 20 })],
    night: [],
    restart: [fc.boolean()],
  },
  often: { read: 4, visit: 3, readAnew: 2, reject: 2 },
  mostSteps: 16,
})

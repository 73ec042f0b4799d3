import fc from 'fast-check'
import { expect } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import { type Purchase, Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { EqualEntry } from '#core/pending/EqualEntry.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { onShelf } from '#core/randomDays/randomGoods.ts'
import { walk } from '#core/randomDays/walk.ts'
import { addDays, businessToday, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { QuantityState } from './purchase-by-hand/QuantityState.ts'
import type { ByHandInput } from './purchase-by-hand/screens.ts'
import { Booking, type BookingScreens } from './smart-purchase/booking/Booking.ts'
import { chooseVendor } from './smart-purchase/booking/createVendor.tsx'
import { leavePurchase } from './smart-purchase/leavePurchase.ts'
import { PurchaseEntryState } from './smart-purchase/PurchaseEntryState.ts'
import { fieldsOf, savedFields, typeAmount, typeQuantity } from './smart-purchase/review/edit/editFields.ts'
import { PurchaseReview } from './smart-purchase/review/PurchaseReview.ts'

const APPLY = 'POST /api/inventory/purchases/smart-purchase/apply'
const BY_HAND = 'POST /api/inventory/purchases'
const GOODS = onShelf(
  ['Old Fort', 'Kite', 'Nandi'].map((name) => ({ name, size: '750ml', category: 'Whisky', mrp: 900, bottles: 60 })),
)
/** What the shop has paid last for each of them. */
const LAST_COST = 100
/** So long a paper may lie around. */
const PAPERS_LIE = 30
const DAY_MS = 86_400_000

/** A line of a supplier's bill. */
interface Line {
  readonly good: number
  readonly bottles: number
  /** For all of them; 0 for a gift. */
  readonly rupees: number
}

/** A bill that a lorry has brought. No two have one number. */
interface Paper {
  readonly supplier: number
  /** When he begins. */
  readonly daysOld: number
  readonly hasTax: boolean
  readonly lines: readonly Line[]
}

/** What one photo doesn't show. */
interface Hidden {
  readonly supplier?: boolean
  readonly number?: boolean
  readonly date?: boolean
  readonly line?: 'first' | 'last' | undefined
  /** Of the first line. */
  readonly rupees?: boolean
  readonly bottles?: boolean
}

/** What he expects of a line that was read. */
interface Wanted {
  readonly good: number
  /** undefined: nobody has counted them, and none are booked. */
  bottles: number | undefined
  /** For all of them; undefined: each costs what the shop has paid last. */
  rupees: number | undefined
  isSkipped: boolean
}

/** One more time that a paper is entered, by him or by a colleague. */
interface Entry {
  readonly paper: Paper
  readonly hidden: Hidden
  /** Which its page named. */
  readonly day: IsoDay
  rows: Wanted[]
  /** He has written other figures than the paper's. */
  isChanged: boolean
  vendorId: string | undefined
  /** It may be in the books: only a clear answer ends it. */
  isInDoubt: boolean
  /** Since then it lies on the phone, until it is booked or thrown away. */
  liesSince?: number | undefined
}

/** A bill that he types after all. */
interface Hand {
  readonly entry: Entry
  readonly state: QuantityState
}

type Priced = { readonly rupees: number }
const sumOf = (lines: readonly Priced[]) => Math.round(lines.reduce((sum, { rupees }) => sum + rupees * 100, 0)) / 100
const withTax = ({ hasTax }: Paper, sum: number) => (hasTax ? Math.round(sum * 1.02) : sum)
const visible = ({ lines }: Paper, { line }: Hidden) =>
  line && lines.length > 1 ? lines.toSpliced(line === 'first' ? 0 : -1, 1) : lines
const isBought = ({ bottles, isSkipped }: Wanted) => bottles !== undefined && !isSkipped
const bottlesOf = (rows: readonly Wanted[]) =>
  GOODS.map((_, good) => rows.filter(isBought).reduce((sum, one) => sum + (one.good === good ? one.bottles! : 0), 0))
const worthOf = ({ rupees, bottles = 0 }: Wanted) => ({ rupees: rupees ?? bottles * LAST_COST })

/** What he reads on the page, which doesn't know all that stands on the paper. */
function wantedOf(paper: Paper, hidden: Hidden): Wanted[] {
  const lines = visible(paper, hidden)
  const isRead = (at: number) => at > 0 || !hidden.rupees
  const read = sumOf(lines.filter((_, at) => isRead(at)))
  return lines.map(({ good, bottles, rupees }, at) => ({
    ...{ good, bottles: at === 0 && hidden.bottles ? undefined : bottles, isSkipped: false },
    // What has no price came free when the others make up the sum at the foot.
    rupees: (isRead(at) && rupees) || (read === sumOf(paper.lines) ? 0 : undefined),
  }))
}

class BillKeeper {
  readonly phone: Handset
  readonly papers: readonly Paper[]
  readonly shopId: string
  /** By the address of its photo. */
  readonly entries = new Map<string, Entry>()
  readonly #vendors: readonly { readonly id: string; readonly name: string }[]
  readonly #begun: IsoDay
  #page: Awaited<ReturnType<BillKeeper['open']>> | undefined
  #hand: Hand | undefined
  #photographed: readonly [address: string, entry: Entry] | undefined

  constructor(papers: readonly Paper[], phone: Handset) {
    const { world } = phone
    this.phone = phone
    this.papers = papers
    const shops = world.get(Shops).all
    this.shopId = shops[0]!.id
    // One of them has thousands of goods, and each reading looks through all.
    for (const { id } of shops) world.get(Shelves).fill(id, GOODS)
    this.#vendors = world.get(Suppliers).all.slice(0, 2)
    this.#begun = businessToday(phone.clock.now())
    const jobs = world.get(Jobs)
    const submit = jobs.submit.bind(jobs)
    jobs.submit = (from) => submit({ ...from, seconds: 0 }, this.#read(...this.#photographed!))
    phone.onRestart = () => {
      this.#page = undefined
      this.#hand = undefined
    }
  }

  async photograph(which: number, hidden: Hidden, daysBack: number) {
    const paper = this.#paper(which)
    if (this.#page || this.#hand || this.#isInDoubt(paper)) return
    // No bill is older than its goods.
    const age = daysBetween(this.#printed(paper), businessToday(this.phone.clock.now()))
    const page = await this.open(Math.min(daysBack, age))
    const { state } = page
    if (state.phase !== 'upload') return
    const address = `/photo/${this.entries.size}`
    const vendorId = hidden.supplier ? undefined : this.#vendors[paper.supplier]!.id
    const entry: Entry = {
      ...{ paper, hidden, vendorId, day: state.day },
      rows: wantedOf(paper, hidden),
      isChanged: false,
      isInDoubt: false,
    }
    this.entries.set(address, entry)
    this.#photographed = [address, entry]
    const { files } = this.phone.app.platform
    await files.write(address, new Blob([address]))
    await this.phone.until(state.addPages('bill', [parchaFile(address, (await files.read(address))!)]))
    await this.phone.until(state.read())
    expect(state.phase).toBe('review')
    entry.liesSince = this.phone.clock.now().getTime()
  }

  /** Goes on with a bill that was begun. */
  async goOn(which: number) {
    if (this.#page || this.#hand) return
    const { state } = await this.open(0)
    const draft = state.drafts[which % state.drafts.length]
    if (draft) await this.phone.until(state.resume(draft))
    else await this.leave()
  }

  async leave() {
    this.#hand = undefined
    const page = this.#page
    if (!page) return
    const { state, close } = page
    const isUnsettled = state.review.isSent || state.review.unverifiedApply
    if (this.#entry && !isUnsettled) this.#entry.liesSince = undefined
    await this.phone.until(leavePurchase(this.phone.app, state, close), () => testHand.answer(() => true))
  }

  async chooseSupplier() {
    const entry = this.#entry
    if (!entry || this.#page!.state.isLocked || entry.vendorId) return
    const vendor = this.#vendors[entry.paper.supplier]!
    await this.phone.until(chooseVendor(this.phone.app, this.#page!.state), () =>
      testHand.answer(() => ({ item: vendor })),
    )
    entry.vendorId = vendor.id
    await this.phone.pass(1000)
  }

  /** He has counted other bottles; what the bill asks for them stays. */
  async typeBottles(which: number, bottles: number) {
    const letters = [...`${bottles}`].map((_, at) => `${bottles}`.slice(0, at + 1))
    await this.#edit(which, { bottles }, (fields, row) =>
      letters.reduce((now, text) => typeQuantity(now, text, row), fields),
    )
  }

  async typeAmount(which: number, rupees: number) {
    await this.#edit(which, { rupees }, (fields, row) => typeAmount(fields, String(rupees), row))
  }

  async skip(which: number) {
    const [page, entry] = [this.#page, this.#entry]
    if (!page || !entry || page.state.isLocked) return
    const at = which % entry.rows.length
    const row = page.review.rows[at]!
    entry.rows[at]!.isSkipped = !row.userSkipped
    entry.isChanged = true
    if (row.userSkipped) page.review.restore(row)
    else page.review.skip(row)
    await this.phone.pass(1000)
  }

  /** Two rows of one product become one. */
  async merge(which: number) {
    const [page, entry] = [this.#page, this.#entry]
    if (!page || !entry || page.state.isLocked) return
    const at = which % entry.rows.length
    const [other] = page.review.twinsOf(page.review.rows[at]!)
    if (!other) return
    page.review.mergeInto(page.review.rows[at]!, other)
    const [one, gone] = [entry.rows[at]!, entry.rows[other - 1]!]
    Object.assign(one, { bottles: one.bottles! + gone.bottles!, rupees: sumOf([one, gone].map(worthOf)) })
    gone.isSkipped = true
    await this.phone.pass(1000)
  }

  async submit(trouble: Trouble, isSure: boolean) {
    const [page, entry] = [this.#page, this.#entry]
    if (!page || !entry || this.#isOnItsWay(entry)) return
    const { state, booking, input } = page
    page.isSure = isSure
    for (let tap = 0; tap < 3 && this.#page === page; tap++) {
      if (booking.mustSeeHistory) return this.#seeHistory()
      page.isBlocked = false
      await this.phone.during(trouble, APPLY, () => booking.submit())
      entry.isInDoubt = this.#page === page ? state.isLocked : page.end === undefined
      if (!page.isBlocked) break
    }
    if (trouble === 'none') expect(page.input, 'nobody has to type what was read').toBe(input)
    if (page.end) entry.liesSince = undefined
    if (page.end === 'applied') this.#isBooked(entry, entry.hidden.date ? entry.day : this.#printed(entry.paper))
    if (page.end === 'pehle_se') expect(this.#purchasesOf(entry.paper)).not.toEqual([])
    if (page.isThere && this.#page === page) await this.leave()
  }

  /** Types it after all, with what was read. */
  async byHand(tries: readonly Trouble[], isSure: boolean) {
    if (!this.#hand) {
      const [page, entry] = [this.#page, this.#entry]
      if (!page || !entry || page.state.isLocked || this.#isOnItsWay(entry)) return
      await this.phone.until(page.booking.enterByHand())
      if (!page.input) return
      const state = new QuantityState(this.phone.app, page.input)
      await this.phone.until(state.findMissing())
      this.#hand = { entry, state }
    }
    const hand = this.#hand
    for (const trouble of tries) if (this.#hand === hand) await this.#sendByHand(hand, trouble, isSure)
  }

  async #sendByHand(hand: Hand, trouble: Trouble, isSure: boolean) {
    const { entry, state } = hand
    const summary = state.toSummary()
    const vendor = this.#vendors[entry.paper.supplier]!
    if (!summary.vendor) summary.setVendor(vendor)
    let isThere = false
    summary.saving.isAnother = async (equal) => {
      const isAnother = this.#isAnother(entry, equal, isSure)
      isThere = isAnother === false
      if (isThere) summary.forget()
      return isAnother
    }
    const sent = await this.phone.during(trouble, BY_HAND, () => summary.submit())
    entry.isInDoubt = sent ? summary.saving.locked && sent.end !== 'saved' : true
    // Its photo still names nobody.
    if (sent?.end === 'saved') this.#isBooked(entry, entry.day, vendor.id)
    if (this.#hand !== hand || !(sent?.end === 'saved' || isThere)) return
    entry.liesSince = undefined
    this.#hand = undefined
  }

  /** A colleague has the same paper in his hand. */
  async colleagueTypes(which: number, hidden: Hidden) {
    const paper = this.#paper(which)
    if (this.#purchasesOf(paper).length > 0 || this.#isInDoubt(paper)) return
    const address = `/typed/${this.entries.size}`
    const vendorId = this.#vendors[paper.supplier]!.id
    const day = businessToday(this.phone.clock.now())
    const rows = wantedOf(paper, { line: hidden.line })
    const lines = visible(paper, hidden)
    this.entries.set(address, { paper, hidden, vendorId, day, rows, isChanged: false, isInDoubt: false })
    const total = withTax(paper, sumOf(lines))
    const tax = Math.round(sumOf(lines) * 2) / 100
    const { status } = await (await this.phone.colleague()).call(BY_HAND, {
      shop_id: this.shopId,
      vendor_id: vendorId,
      items: lines.map(({ good, bottles, rupees }) => ({
        ...{ product_id: GOODS[good]!.product.id, quantity: bottles, total_price: rupees },
      })),
      total_amount: total,
      round_off: Math.round((total - sumOf(lines) - tax) * 100) / 100,
      receipt_date: `${day}T06:00:00.000Z`,
      receipt_images: [address],
      ...(!hidden.number && { receipt_no: this.#number(paper) }),
    })
    expect(status).toBe(201)
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  async sleep(days: number) {
    for (let night = 0; night < days; night++) await this.phone.sleepUntil('10:00')
  }

  /** He still has the page open. */
  stayUp = () => this.phone.sleepUntil('00:10')

  /** Each paper stands in the books once, unless nobody could know it again. */
  async close() {
    await this.phone.pass()
    for (const paper of this.papers) {
      const bought = this.#purchasesOf(paper)
      for (const [at, one] of bought.entries()) {
        const later = this.#entryOf(one)!
        const earlier = bought.slice(0, at).find((before) => this.#isKnownAgain(before, later))
        if (earlier) expect.fail(`One paper is booked twice: ${told(this.#entryOf(earlier)!)}, then ${told(later)}`)
      }
    }
  }

  async open(daysBack: number) {
    const { app } = this.phone
    await this.phone.until(app.get(ShopSelectionProvider).ensureLoaded())
    const day = new FormDay(app, { daysBack }).day
    const state = new PurchaseEntryState(app, { category: 'Whisky', day, products: [], stock: new Map() })
    const leave = state.start()
    await this.phone.until(turns())
    if (state.phase === 'upload') this.#areOffered(state)
    const page = {
      ...{ state, isSure: true, isBlocked: false, isThere: false },
      end: undefined as string | undefined,
      input: undefined as ByHandInput | undefined,
      close: (end?: string) => {
        leave()
        page.end = end ?? 'left'
        this.#page = undefined
      },
    }
    const review = new PurchaseReview(app, state)
    const screens: BookingScreens = {
      askGate: async ({ required }) => {
        const entry = this.#entry!
        if (!entry.vendorId) expect(required).toContain('no_vendor')
        return true
      },
      isAnother: async (equal) => this.#isAnother(this.#entry!, equal, page.isSure),
      askPhotos: async () => true,
      showBlocked: async ([first]) => {
        page.isBlocked = true
        return first?.row && { row: first.row, keep: true }
      },
      edit: async () => {},
      showInkaar: async ({ kism }) => {
        if (kism === 'numberPehle') page.isThere = true
        return undefined
      },
      tellSkipped: async () => expect.fail('Rows were left out'),
      showHistory: async () => {},
      enterByHand: async (input) => {
        page.input = input
      },
    }
    const booking = new Booking({ app, state, review, screens, close: page.close })
    const opened = Object.assign(page, { review, booking })
    this.#page = opened
    return opened
  }

  /** For a day nothing is lost that he hasn't thrown away. */
  #areOffered({ drafts }: PurchaseEntryState) {
    const offered = drafts.map(({ resultJson }) => [resultJson?.image_urls].flat()[0])
    for (const [address, { liesSince }] of this.entries) {
      const isYoung = liesSince !== undefined && this.phone.clock.now().getTime() - liesSince < DAY_MS
      if (isYoung && !offered.includes(address)) expect.fail(`${address} is offered no more`)
    }
  }

  get #entry(): Entry | undefined {
    return this.entries.get(this.#page?.state.result?.imageUrls[0] ?? '')
  }

  #paper = (which: number) => this.papers[which % this.papers.length]!
  #number = (paper: Paper) => `INV-${this.papers.indexOf(paper) + 1}`
  #printed = ({ daysOld }: Paper) => addDays(this.#begun, -daysOld)
  #isInDoubt = (paper: Paper, but?: Entry) =>
    [...this.entries.values()].some((one) => one !== but && one.paper === paper && one.isInDoubt)
  /** From another photo of it. He waits for what becomes of that. */
  #isOnItsWay = (entry: Entry) => this.#isInDoubt(entry.paper, entry)
  #entryOf = ({ photos }: Purchase) => this.entries.get(photos[0] ?? '')

  /** The oldest first. */
  #purchasesOf = (paper: Paper) =>
    this.phone.world
      .get(Purchases)
      .all.filter((one) => this.#entryOf(one)?.paper === paper)
      .toReversed()

  #isAnother({ paper }: Entry, { id }: EqualEntry, isSure: boolean): boolean | undefined {
    const there = this.phone.world.get(Purchases).all.find((one) => one.id === id)!
    return isSure ? this.#entryOf(there)?.paper !== paper : undefined
  }

  /** The phone tells him where to look. He does so later: what isn't there by then never comes. */
  async #seeHistory() {
    const { state, booking } = this.#page!
    await this.phone.pass()
    const entry = this.#entry
    await this.phone.until(booking.seeHistory())
    if (entry) entry.isInDoubt = false
    if (state.review.unverifiedApply) await this.leave()
  }

  async #edit(
    which: number,
    wanted: Partial<Line>,
    type: (fields: ReturnType<typeof fieldsOf>, row: PurchaseReview['rows'][number]) => ReturnType<typeof fieldsOf>,
  ) {
    const [page, entry] = [this.#page, this.#entry]
    if (!page || !entry || page.state.isLocked) return
    const at = which % entry.rows.length
    const row = page.review.rows[at]!
    page.review.change(row, savedFields(type(fieldsOf(row), row), row))
    Object.assign(entry.rows[at]!, wanted)
    entry.isChanged = true
    await this.phone.pass(1000)
  }

  /** What the books must say of a bill that the page has told as saved. */
  #isBooked(entry: Entry, day: IsoDay, vendorId = entry.vendorId ?? '') {
    const purchase = this.phone.world.get(Purchases).all.find((one) => this.#entryOf(one) === entry)
    if (!purchase) expect.fail('Told as saved, and in no book')
    const { paper, rows, hidden, isChanged } = entry
    expect(GOODS.map(({ product }) => purchase.lines.find((one) => one.productId === product.id)?.billed ?? 0)).toEqual(
      bottlesOf(rows),
    )
    expect(this.phone.world.get(Purchases).dayOf(purchase)).toBe(day)
    expect(purchase.vendorId).toBe(vendorId)
    expect(purchase.number).toBe(hidden.number ? undefined : this.#number(paper))
    const owed = this.phone.world.get(Purchases).toJson(purchase).total_amount
    const wanted = withTax(paper, sumOf(rows.filter(isBought).map(worthOf)))
    const isWhole = !isChanged && wanted === withTax(paper, sumOf(paper.lines))
    if (isWhole) expect(owed).toBe(wanted)
    else expect(Math.abs(owed - wanted)).toBeLessThanOrEqual(1)
  }

  /** Whether a person who has both before him would say that they may be one paper. */
  #isKnownAgain(purchase: Purchase, later: Entry): boolean {
    const earlier = this.#entryOf(purchase)!
    if (daysBetween(this.#printed(later.paper), later.day) > PAPERS_LIE) return false
    if (!earlier.hidden.number && !later.hidden.number) return true
    const [before, now] = [earlier, later].map(({ rows }) => bottlesOf(rows)) as [number[], number[]]
    if (earlier.isChanged || later.isChanged || !areAlike(before, now)) return false
    if (!later.hidden.date) return true
    const day = this.phone.world.get(Purchases).dayOf(purchase)
    return Math.abs(daysBetween(day, later.day)) <= (`${before}` === `${now}` ? 1 : 0)
  }

  #read(address: string, { paper, hidden }: Entry) {
    const vendor = this.#vendors[paper.supplier]!
    const subtotal = sumOf(paper.lines)
    const total = withTax(paper, subtotal)
    return {
      status: 'success',
      ...(!hidden.supplier && { detected_vendor: { name: vendor.name }, matched_vendor_id: vendor.id }),
      ...(!hidden.number && { invoice_number: this.#number(paper) }),
      ...(!hidden.date && { invoice_date: this.#printed(paper) }),
      items: visible(paper, hidden).map(({ good, bottles, rupees }, at) => {
        const { id, name, size } = GOODS[good]!.product
        return {
          ...{ row_number: at + 1, brand_name: name, size, size_ml: 750, product_id: id },
          ...{ status: 'matched', match_confidence: 0.9, db_cost_price: LAST_COST },
          ...(!(at === 0 && hidden.bottles) && { quantity_bottles: bottles }),
          ...(!(at === 0 && hidden.rupees) && {
            ...{ amount: rupees, rate_per_bottle: Math.round((rupees / bottles) * 100) / 100 },
          }),
        }
      }),
      sub_total: subtotal,
      tax_amount: Math.round((total - subtotal) * 100) / 100,
      total_amount: total,
      image_urls: [address],
    }
  }
}

/** What stands on both papers came in equal numbers, and that is half of one of them. */
function areAlike(a: readonly number[], b: readonly number[]) {
  const isOnBoth = (bottles: number, at: number) => bottles > 0 && b[at]! > 0
  const shared = a.filter(isOnBoth).length
  const fewest = Math.min(...[a, b].map((one) => one.filter(Boolean).length))
  return shared > 0 && shared * 2 >= fewest && a.every((n, at) => !isOnBoth(n, at) || n === b[at])
}

const told = ({ hidden, day, rows, isChanged }: Entry) =>
  JSON.stringify({ hidden, day, isChanged, bottles: bottlesOf(rows) })

/** What the phone does by itself when a page opens has no end that anybody hears of. */
async function turns() {
  for (let turn = 0; turn < 60; turn++) await new Promise((done) => setImmediate(done))
}

const which = fc.nat(9)
const sometimes = fc.oneof({ weight: 3, arbitrary: fc.constant(false) }, fc.constant(true))
const hidden = fc.record({
  ...{ supplier: sometimes, number: fc.boolean(), date: fc.boolean(), rupees: sometimes },
  line: fc.constantFrom(undefined, undefined, undefined, 'first' as const, 'last' as const),
  bottles: sometimes,
})

walk('photographed bills', {
  shop: fc.array(
    fc.record({
      supplier: fc.nat(1),
      daysOld: fc.constantFrom(0, 0, 1, 3, 12),
      hasTax: fc.boolean(),
      lines: fc
        .array(
          fc.record({
            good: fc.nat(2),
            bottles: fc.constantFrom(7, 12, 24),
            rupees: fc.constantFrom(1728, 9064, 14284.2, 0),
          }),
          { minLength: 1, maxLength: 3 },
        )
        .filter((lines) => sumOf(lines) > 0),
    }),
    { minLength: 1, maxLength: 3 },
  ),
  begin: async (papers) => new BillKeeper(papers, await Handset.of()),
  steps: {
    photograph: [which, hidden, fc.constantFrom(0, 0, 1, 2)],
    goOn: [which],
    leave: [],
    chooseSupplier: [],
    typeBottles: [which, fc.integer({ min: 1, max: 48 })],
    typeAmount: [which, fc.constantFrom(960, 1250.5)],
    skip: [which],
    merge: [which],
    submit: [troubles, fc.boolean()],
    byHand: [tries, fc.boolean()],
    colleagueTypes: [which, hidden],
    restart: [fc.boolean()],
    pass: [],
    sleep: [fc.integer({ min: 1, max: 9 })],
    stayUp: [],
  },
  often: { photograph: 9, submit: 9, typeBottles: 3, byHand: 2, goOn: 3 },
})

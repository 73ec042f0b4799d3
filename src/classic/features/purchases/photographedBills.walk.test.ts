import fc from 'fast-check'
import { expect } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import { type Purchase, Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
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
import { fieldsOf, savedFields, type TypedRow } from './smart-purchase/review/edit/editFields.ts'
import { PurchaseReview } from './smart-purchase/review/PurchaseReview.ts'
import { onboardRowAsNewBrand } from './smart-purchase/review/pick/onboarding.ts'

const APPLY = 'POST /api/inventory/purchases/smart-purchase/apply'
const BY_HAND = 'POST /api/inventory/purchases'
const GOODS = onShelf(
  ['Old Fort', 'Kite', 'Nandi'].map((name) => ({ name, size: '750ml', category: 'Whisky', mrp: 900, bottles: 60 })),
)
/** A beer in glass and in cans, which the shop hasn't had yet. */
const NEW = [
  { name: 'Sunset', size: '650ml' },
  { name: 'Sunset Can', size: '650ml Can' },
]
const isNew = ({ good }: { readonly good: number }) => good >= GOODS.length
/** What the shop has paid last for each of its goods. */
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
  /** Freight, or a discount below 0. */
  readonly charge: number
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
  /** Of all its lines. */
  readonly names?: boolean
}

/** What he expects of a line that was read. */
interface Wanted {
  readonly good: number
  /** new: the shop gets it only with the purchase. unread: nobody has said what it is, and none are booked. */
  as: 'product' | 'new' | 'unread'
  /** undefined: nobody has counted them, and none are booked. */
  bottles: number | undefined
  /** For all of them; undefined: nobody knows but for one. */
  rupees: number | undefined
  each: number
  readonly isPriced: boolean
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
const footOf = (paper: Paper) => Math.round((withTax(paper, sumOf(paper.lines)) + paper.charge) * 100) / 100
const visible = ({ lines }: Paper, { line }: Hidden) =>
  line && lines.length > 1 ? lines.toSpliced(line === 'first' ? 0 : -1, 1) : lines
const isBought = ({ as, bottles, isSkipped }: Wanted) => as !== 'unread' && bottles !== undefined && !isSkipped
const bottlesOf = (rows: readonly Wanted[]) =>
  [...GOODS, ...NEW].map((_, good) =>
    rows.filter(isBought).reduce((sum, one) => sum + (one.good === good ? one.bottles! : 0), 0),
  )
const worthOf = ({ rupees, bottles = 0, each }: Wanted) => ({ rupees: rupees ?? bottles * each })

/** What he reads on the page, which doesn't know all that stands on the paper. */
function wantedOf(paper: Paper, hidden: Hidden): Wanted[] {
  const lines = visible(paper, hidden)
  const isRead = (at: number) => at > 0 || !hidden.rupees
  const read = sumOf(lines.filter((_, at) => isRead(at)))
  return lines.map((line, at) => {
    const { good, bottles, rupees } = line
    const as = hidden.names ? 'unread' : isNew(line) ? 'new' : 'product'
    return {
      ...{ good, as, bottles: at === 0 && hidden.bottles ? undefined : bottles, isSkipped: false },
      // What has no price came free when the others make up the sum at the foot.
      rupees: (isRead(at) && rupees) || (read === sumOf(paper.lines) ? 0 : undefined),
      each: as === 'product' ? LAST_COST : 0,
      isPriced: isRead(at) && rupees > 0,
    }
  })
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

  /** Also in place of another, and sometimes by a slip. */
  async chooseSupplier(which: number) {
    const entry = this.#entry
    if (!entry || this.#page!.state.isLocked) return
    const vendor = this.#vendors[which]!
    await this.phone.until(chooseVendor(this.phone.app, this.#page!.state), () =>
      testHand.answer(() => ({ item: vendor })),
    )
    entry.vendorId = vendor.id
    await this.phone.pass(1000)
  }

  /** He has counted other bottles; what the bill asks for them stays. */
  typeBottles = (which: number, bottles: number) =>
    this.#edit(which, { quantity: `${bottles}` }, (one) => Object.assign(one, { bottles }))

  /** 0: they came free. */
  typeAmount = (which: number, rupees: number) =>
    this.#edit(which, { amount: `${rupees}` }, (one) => Object.assign(one, { rupees }))

  typeCost = (which: number, bottles: number, each: number) =>
    this.#edit(which, { quantity: `${bottles}`, cost: `${each}` }, (one) => {
      const isKnown = each === 0 || one.isPriced || Boolean(one.rupees)
      Object.assign(one, { bottles, each, rupees: isKnown ? bottles * each : undefined })
    })

  /** He can read the paper, and says what it is. */
  async name(which: number) {
    const [page, entry] = [this.#page, this.#entry]
    if (!page || !entry || page.state.isLocked) return
    const at = which % entry.rows.length
    const [row, one] = [page.review.rows[at]!, entry.rows[at]!]
    if (one.as === 'product' || one.isSkipped) return
    if (isNew(one)) {
      const { name: brandName } = NEW[one.good - GOODS.length]!
      const form = { brandName, sizeMl: 650, category: 'Beer', mrp: 200, cost: 100 }
      const end = page.review.start()
      await this.phone.until(onboardRowAsNewBrand(this.phone.app, page.review, row), () => testHand.answer(() => form))
      end()
    } else page.review.map(row, { productId: GOODS[one.good]!.product.id, name: 'Known' })
    one.as = 'product'
    // Where the same was read, the shop mustn't get it once more.
    for (const other of entry.rows) {
      if (other.good === one.good && other.as === 'new' && !other.isSkipped) other.as = 'product'
    }
    await this.phone.pass(1000)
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
    for (let tap = 0; tap < 9 && this.#page === page; tap++) {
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
    answerWritten(this.phone.app, (one) => {
      const isAnother = this.#isAnother(entry, one, isSure)
      isThere ||= isAnother === false
      return isAnother === undefined ? undefined : !isAnother
    })
    const sent = await this.phone.during(trouble, BY_HAND, () => summary.submit())
    entry.isInDoubt = sent ? summary.saving.locked && sent.end !== 'saved' : true
    if (sent?.end === 'saved') {
      // It is typed only for what the shop has.
      for (const one of entry.rows) if (one.as === 'new') one.as = 'unread'
      // What nobody knows costs there what the list of products says.
      for (const one of entry.rows) if (one.rupees === undefined && one.each === 0) one.each = Number.NaN
      // Its photo may still name nobody.
      entry.vendorId ??= vendor.id
      this.#isBooked(entry, entry.day)
    }
    if (this.#hand !== hand || !(sent?.end === 'saved' || isThere)) return
    entry.liesSince = undefined
    this.#hand = undefined
  }

  /** A colleague has the same paper in his hand. */
  async colleagueTypes(which: number, hidden: Hidden) {
    const paper = this.#paper(which)
    if (this.#purchasesOf(paper).length > 0 || this.#isInDoubt(paper) || paper.lines.some(isNew)) return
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
      for (const [at, later] of bought.entries()) {
        const earlier = bought.slice(0, at).find((before) => this.#isKnownAgain(before, later))
        const [first, then] = [earlier, later].map((one) => one && told(this.#entryOf(one)!))
        if (earlier) expect.fail(`One paper is booked twice: ${first}, then ${then}`)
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
    answerWritten(app, (one) => {
      const isAnother = this.#isAnother(this.#entry!, one, page.isSure)
      return isAnother === undefined ? undefined : !isAnother
    })
    const review = new PurchaseReview(app, state)
    const screens: BookingScreens = {
      askGate: async ({ required }) => {
        const entry = this.#entry!
        if (!entry.vendorId) expect(required).toContain('no_vendor')
        return true
      },
      askPhotos: async () => true,
      showBlocked: async (rows) => {
        const [first] = rows
        for (const { row, rejected } of rows) {
          const one = this.#entry!.rows[review.rows.indexOf(row!)]
          if (rejected.unconfirmedWarnings.includes('zero_cost'))
            expect(one?.rupees, 'what is free is known').not.toBe(0)
        }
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

  #isAnother({ paper }: Entry, { id }: { readonly id: string }, isSure: boolean): boolean | undefined {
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

  async #edit(which: number, typed: TypedRow, want: (one: Wanted) => unknown) {
    const [page, entry] = [this.#page, this.#entry]
    if (!page || !entry || page.state.isLocked) return
    const at = which % entry.rows.length
    const [row, one] = [page.review.rows[at]!, entry.rows[at]!]
    page.review.change(row, savedFields(typed, row))
    want(one)
    expect(Number(fieldsOf({}, row).amount), 'the sheet shows what is owed').toBe(sumOf([worthOf(one)]))
    entry.isChanged = true
    await this.phone.pass(1000)
  }

  /** What the books must say of a bill that the page has told as saved. */
  #isBooked(entry: Entry, day: IsoDay) {
    const purchase = this.phone.world.get(Purchases).all.find((one) => this.#entryOf(one) === entry)
    if (!purchase) expect.fail('Told as saved, and in no book')
    const { paper, rows, hidden, vendorId = '' } = entry
    const billed = (isMeant: (line: Purchase['lines'][number]) => boolean) =>
      purchase.lines.filter(isMeant).reduce((sum, line) => sum + line.billed, 0)
    expect([
      ...GOODS.map(({ product }) => billed(({ productId }) => productId === product.id)),
      ...NEW.map((one) => billed(({ name }) => name === one.name)),
    ]).toEqual(bottlesOf(rows))
    expect(this.phone.world.get(Purchases).dayOf(purchase)).toBe(day)
    expect(purchase.vendorId).toBe(vendorId)
    expect(purchase.number).toBe(hidden.number ? undefined : this.#number(paper))
    const owed = this.phone.world.get(Purchases).toJson(purchase).total_amount
    const sum = sumOf(rows.filter(isBought).map(worthOf))
    if (Number.isNaN(sum)) return
    // As long as they add up to what the paper says, its foot counts.
    if (Math.abs(sum - sumOf(paper.lines)) <= 1) expect(owed).toBe(footOf(paper))
    else expect(Math.abs(owed - withTax(paper, sum))).toBeLessThanOrEqual(1)
  }

  /** Whether a person who has both before him would say that they may be one paper. */
  #isKnownAgain(purchase: Purchase, again: Purchase): boolean {
    const [earlier, later] = [this.#entryOf(purchase)!, this.#entryOf(again)!]
    if (daysBetween(this.#printed(later.paper), later.day) > PAPERS_LIE) return false
    // He may have chosen the wrong supplier, and enter it once more for the right one.
    const isOtherVendor = purchase.vendorId && again.vendorId && purchase.vendorId !== again.vendorId
    if (!earlier.hidden.number && !later.hidden.number && !(isOtherVendor && later.hidden.date)) return true
    // What the shop hasn't had may be made once for each.
    if (later.paper.lines.some(isNew)) return false
    const [before, now] = [earlier, later].map(({ rows }) => bottlesOf(rows)) as [number[], number[]]
    if (earlier.isChanged || later.isChanged || !areAlike(before, now)) return false
    if (!later.hidden.date) return true
    const day = this.phone.world.get(Purchases).dayOf(purchase)
    return Math.abs(daysBetween(day, later.day)) <= (`${before}` === `${now}` ? 1 : 0)
  }

  #read(address: string, { paper, hidden }: Entry) {
    const vendor = this.#vendors[paper.supplier]!
    const subtotal = sumOf(paper.lines)
    const tax = Math.round((withTax(paper, subtotal) - subtotal) * 100) / 100
    return {
      status: 'success',
      ...(!hidden.supplier && { detected_vendor: { name: vendor.name }, matched_vendor_id: vendor.id }),
      ...(!hidden.number && { invoice_number: this.#number(paper) }),
      ...(!hidden.date && { invoice_date: this.#printed(paper) }),
      ...(hidden.date && hidden.number && { invoice_date: 'Sunday' }),
      items: visible(paper, hidden).map((line, at) => {
        const { good, bottles, rupees } = line
        return {
          row_number: at + 1,
          ...(isNew(line) ? readNew(NEW[good - GOODS.length]!) : readKnown(GOODS[good]!.product)),
          ...(hidden.names && UNREAD),
          ...(!(at === 0 && hidden.bottles) && { quantity_bottles: bottles }),
          ...(!(at === 0 && hidden.rupees) && {
            ...{ amount: rupees, rate_per_bottle: Math.round((rupees / bottles) * 100) / 100 },
          }),
        }
      }),
      sub_total: subtotal,
      tax_amount: tax,
      total_amount: footOf(paper),
      image_urls: [address],
    }
  }
}

const readKnown = ({ id, name, size }: (typeof GOODS)[number]['product']) => ({
  ...{ brand_name: name, size, size_ml: 750, product_id: id },
  ...{ status: 'matched', match_confidence: 0.9, db_cost_price: LAST_COST },
})

/** Only its size tells the can. */
const readNew = ({ name, size }: (typeof NEW)[number]) => ({
  ...{ brand_name: 'SUNSET', size, size_ml: 650, status: 'not_found', onboarding_tier: 'fully_new' },
  onboarding_payload: { suggested_brand_name: name, suggested_size_ml: 650 },
})

const UNREAD = {
  ...{ brand_name: 'Unknown', status: 'not_found', product_id: null, db_cost_price: null },
  ...{ onboarding_tier: null, onboarding_payload: null },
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
  ...{ bottles: sometimes, names: sometimes },
})

walk('photographed bills', {
  shop: fc.array(
    fc.record({
      supplier: fc.nat(1),
      daysOld: fc.constantFrom(0, 0, 1, 3, 12),
      hasTax: fc.boolean(),
      charge: fc.constantFrom(0, 0, 535, -100),
      lines: fc
        .array(
          fc.record({
            good: fc.nat(4),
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
    chooseSupplier: [fc.nat(1)],
    typeBottles: [which, fc.integer({ min: 1, max: 48 })],
    typeAmount: [which, fc.constantFrom(960, 1250.5, 0)],
    typeCost: [which, fc.integer({ min: 1, max: 48 }), fc.constantFrom(150, 92.5, 0)],
    name: [which],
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
  often: { photograph: 9, submit: 9, typeBottles: 3, name: 3, byHand: 2, goOn: 3 },
})

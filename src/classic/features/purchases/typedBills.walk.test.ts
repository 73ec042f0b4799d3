import fc from 'fast-check'
import { expect } from 'vitest'
import { png } from '#backend/media/png.ts'
import { type Purchase, Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { onShelf } from '#core/randomDays/randomGoods.ts'
import { walk } from '#core/randomDays/walk.ts'
import { businessToday, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { QuantityState } from './purchase-by-hand/QuantityState.ts'
import { SlipState } from './slip-entry/SlipState.ts'

const DAY_MS = 86_400_000
const CREATE = 'POST /api/inventory/purchases'
const GOODS = onShelf(
  ['Old Fort', 'Kite', 'Nandi'].map((name) => ({ name, size: '750ml', category: 'Whisky', mrp: 900, bottles: 60 })),
)

const FREE = 2

const BILL = new Blob([await png({ width: 1, height: 1, data: new Uint8ClampedArray(3) })], { type: 'image/png' })

/** A bill that a lorry has brought. No two have one number. */
interface Paper {
  readonly supplier: number
  readonly hasTax: boolean
  /** Of each of the goods. */
  readonly bottles: readonly number[]
  /** Of which of them a few more come for nothing. */
  readonly free: number | undefined
}

/** One form that he fills in from a paper. */
interface Typing {
  readonly paper: Paper
  isNumbered: boolean
  readonly day: IsoDay
  isInDoubt: boolean
  /** He has corrected it or thrown it away, and its first try may still arrive. */
  mayCome?: boolean
  /** The page has said so. */
  isSaved: boolean
}

type Way = 'slip' | 'count'

class Clerk {
  readonly phone: Handset
  readonly papers: readonly Paper[]
  readonly shop: { readonly id: string; readonly name: string }
  /** What he has typed, and neither saved nor thrown away. */
  readonly typings: Partial<Record<Way, Typing>> = {}
  /** Of the colleague, too. */
  readonly saved: Typing[] = []
  readonly #dropped: Typing[] = []
  readonly #vendors: readonly { readonly id: string; readonly name: string }[]
  #typedAt = 0
  #slip: { readonly state: SlipState; readonly leave: () => void } | undefined
  #count: { readonly state: QuantityState; readonly leave: () => void } | undefined

  constructor(papers: readonly Paper[], phone: Handset) {
    const { world } = phone
    this.phone = phone
    this.papers = papers
    this.shop = world.get(Shops).all[0]!
    world.get(Shelves).fill(this.shop.id, GOODS)
    this.#vendors = world.get(Suppliers).all.slice(0, 2)
    phone.onRestart = () => {
      this.#slip = undefined
      this.#count = undefined
    }
  }

  /** Line by line, with its sum. */
  async typeSlip(which: number, isNumbered: boolean) {
    const paper = this.#paper(which)
    const { state } = await this.#openSlip()
    if (this.typings.slip || this.#inDoubt(paper).length > 0) return
    // Whatever was only chosen before, and however long ago.
    expect(state.day).toBe(new FormDay(this.phone.app).day)
    for (const [good, { product }] of GOODS.entries()) {
      const bottles = paper.bottles[good]!
      if (bottles === 0) continue
      const line = state.add({ ...product, displayName: product.name, costPrice: 1 } as unknown as Product)
      line.setBottles(bottles)
      line.setRate(this.#rateOf(paper))
      if (paper.free === good) {
        const free = state.add(line.product)
        free.setBottles(FREE)
        free.setRate(0)
      }
    }
    state.setVendor(this.#vendors[paper.supplier]!)
    if (isNumbered) state.setInvoiceNo(this.#number(paper))
    state.setFooter(this.#footOf(paper))
    expect(state.canSave).toBe(true)
    this.#typedAt = this.phone.clock.now().getTime()
    this.typings.slip = { paper, isNumbered, day: state.day, isInDoubt: false, isSaved: false }
    await this.phone.pass(1000)
  }

  async saveSlip(trouble: Trouble, isSure: boolean) {
    const page = await this.#openSlip()
    const { state } = page
    const typing = this.typings.slip
    if (!typing || this.#isOnItsWay(typing)) return
    const isSame = this.#answersWritten(typing, isSure)
    const sent = await this.phone.during(trouble, CREATE, () => state.save())
    this.#hear('slip', typing, sent?.end, isSame(), state.saving.refusal)
    if (trouble === 'none') expect(state.saving.refusal?.statusCode, 'a whole bill is taken').toBeUndefined()
    // Who leaves before he has read that will find his correction again, and is told once more.
    if (state.entry.known === 'cameAsFirst') Object.assign(typing, { isInDoubt: false, mayCome: true })
    if (sent?.end === 'saved') {
      // What he reads is what is booked, also where an earlier try had arrived.
      expect(sent.purchase?.receiptNumber ?? '').toBe(state.invoiceNo)
      typing.isNumbered = state.invoiceNo !== ''
    }
    if (this.#slip === page && (sent?.end === 'saved' || isSame())) this.leaveSlip()
  }

  /** It isn't there, and he sees that he has left out its number, or written one too many. */
  async correctSlip() {
    const { state } = await this.#openSlip()
    const typing = this.typings.slip
    if (!typing?.isInDoubt) return
    await this.phone.until(state.entry.look())
    if (state.entry.known !== 'missing') return
    await this.phone.until(state.entry.correct())
    // It has just come.
    if (state.saving.locked) return
    state.setInvoiceNo(state.invoiceNo ? '' : this.#number(typing.paper))
    Object.assign(typing, { isNumbered: state.invoiceNo !== '', isInDoubt: false, mayCome: true })
    this.#typedAt = this.phone.clock.now().getTime()
    await this.phone.pass(1000)
  }

  async dropSlip() {
    const { state } = await this.#openSlip()
    const typing = this.typings.slip
    if (!typing?.isInDoubt) return
    await this.phone.until(state.entry.drop())
    expect(state.lines).toEqual([])
    this.#dropped.push(typing)
    delete this.typings.slip
  }

  /** He is called away before the first line. */
  async chooseSupplier(supplier: number, isLeft: boolean) {
    const { state } = await this.#openSlip()
    if (this.typings.slip) return
    state.setVendor(this.#vendors[supplier]!)
    if (isLeft) this.leaveSlip()
  }

  leaveSlip() {
    this.#slip?.leave()
    this.#slip = undefined
  }

  /** Down the list of goods, with a photo of the bill. */
  async count(which: number, isNumbered: boolean) {
    const paper = this.#paper(which)
    const { state } = await this.#openCount()
    if (this.typings.count || this.#inDoubt(paper).length > 0) return
    for (const [good, { product }] of GOODS.entries()) {
      if (paper.bottles[good]) state.type(product.id, String(cameOf(paper)[good]))
    }
    await this.phone.until(state.setPhotos([{ photo: BILL, address: '/bill' }]))
    const summary = state.toSummary()
    summary.setVendor(this.#vendors[paper.supplier]!)
    summary.setNotes(`paper ${this.papers.indexOf(paper)}`)
    summary.setTcs(paper.hasTax)
    if (isNumbered) summary.setNumber(this.#number(paper))
    this.typings.count = { paper, isNumbered, day: state.day, isInDoubt: false, isSaved: false }
    await this.phone.pass(1000)
  }

  async saveCount(trouble: Trouble, isSure: boolean) {
    const page = await this.#openCount()
    const typing = this.typings.count
    if (!typing || this.#isOnItsWay(typing)) return
    const summary = page.state.toSummary()
    const isSame = this.#answersWritten(typing, isSure)
    const { total } = summary.totals
    const sent = await this.phone.during(trouble, CREATE, () => summary.submit())
    this.#hear('count', typing, sent?.end, isSame(), summary.saving.refusal)
    if (trouble === 'none') expect(summary.saving.refusal?.statusCode, 'a whole delivery is taken').toBeUndefined()
    if (sent?.end === 'saved') expect(this.#owedFor(this.#purchasesOf(typing.paper).at(-1)!)).toBe(total)
    if (this.#count === page && (sent?.end === 'saved' || isSame())) this.leaveCount()
  }

  leaveCount() {
    this.#count?.leave()
    this.#count = undefined
  }

  async colleagueTypes(which: number, isNumbered: boolean) {
    const paper = this.#paper(which)
    if (this.#purchasesOf(paper).length > 0 || this.#inDoubt(paper).length > 0) return
    const day = businessToday(this.phone.clock.now())
    const sum = 50 * paper.bottles.reduce((all, one) => all + one)
    const { status } = await (await this.phone.colleague()).call(CREATE, {
      ...{ shop_id: this.shop.id, vendor_id: this.#vendors[paper.supplier]!.id },
      items: GOODS.map(({ product }, at) => ({
        ...{ product_id: product.id, quantity: cameOf(paper)[at], total_price: paper.bottles[at]! * 50 },
      })),
      ...{ total_amount: sum, round_off: -sum / 50, receipt_date: `${day}T06:00:00.000Z` },
      notes: `paper ${this.papers.indexOf(paper)}`,
      ...(isNumbered && { receipt_no: this.#number(paper) }),
    })
    expect(status).toBe(201)
    this.saved.push({ paper, isNumbered, day, isInDoubt: false, isSaved: true })
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()
  stayUp = () => this.phone.sleepUntil('00:10')
  sleep = () => this.phone.sleepUntil('10:00')

  /** Each paper stands in the books once, unless nobody could know it again. */
  async close() {
    await this.phone.pass()
    for (const paper of this.papers) {
      const there = this.#purchasesOf(paper)
      const told = this.#savedOf(paper)
      const typed = [...Object.values(this.typings), ...this.#dropped].filter((one) => one.paper === paper)
      const doubts = typed.filter(({ isInDoubt, mayCome }) => isInDoubt || mayCome)
      if (there.length < told.length) expect.fail(`Told as saved ${told.length} times, and there ${there.length} times`)
      if (there.length > told.length + doubts.length)
        expect.fail(`Saved ${told.length} times, and there ${there.length}`)
      for (const [at, later] of told.entries()) {
        const earlier = told.slice(0, at).find((one) => isKnownAgain(one, later))
        // Whoever enters anew what may still come was told that it may.
        if (earlier && doubts.length === 0)
          expect.fail(`One paper is booked twice: ${JSON.stringify([earlier, later])}`)
      }
      for (const one of there) expect(GOODS.map(({ product }) => billed(one, product.id))).toEqual(cameOf(paper))
    }
  }

  async #openSlip() {
    if (this.#slip) return this.#slip
    const state = new SlipState(this.phone.app, { shopId: this.shop.id, shopName: this.shop.name })
    this.#slip = { state, leave: state.entry.keepOnLeaving() }
    await this.phone.until(state.entry.ready)
    // What lay there for a day is gone, unless it may be in the books.
    const age = this.phone.clock.now().getTime() - this.#typedAt
    if (age >= DAY_MS && !this.typings.slip?.isInDoubt && state.lines.length === 0) {
      if (this.typings.slip) this.#dropped.push(this.typings.slip)
      delete this.typings.slip
    }
    const typing = this.typings.slip
    if (typing) {
      // A phone that died over "It had arrived before you corrected it" has the correction in doubt again.
      if (typing.mayCome) typing.isInDoubt = state.saving.locked
      const { paper, day, isInDoubt } = typing
      expect([state.day, state.saving.locked, state.footer]).toEqual([day, isInDoubt, this.#footOf(paper)])
      const lines = paper.bottles.flatMap((one, good) => (one > 0 ? [one, ...(paper.free === good ? [FREE] : [])] : []))
      expect(state.lines.map(({ bottles }) => bottles)).toEqual(lines)
    } else expect(state.lines).toEqual([])
    return this.#slip
  }

  async #openCount() {
    if (this.#count) return this.#count
    const { app } = this.phone
    const products = (await this.phone.until(app.get(ProductService).getAll(this.shop.id)))!
    const { day } = new FormDay(app)
    const state = new QuantityState(app, { shop: this.shop, category: 'Whisky', day, products, stock: new Map() })
    this.#count = { state, leave: state.entry.keepOnLeaving() }
    await this.phone.until(state.entry.ready)
    // Trouble is to meet the purchase, not its photo.
    for (const photo of state.photos) photo.address = '/bill'
    const typing = this.typings.count
    // Another day has another list, unless the last one may still arrive.
    if (typing && typing.day !== day && !typing.isInDoubt && state.entries.length === 0) delete this.typings.count
    else if (typing) expect([state.day, state.isLocked]).toEqual([typing.day, typing.isInDoubt])
    const { count } = this.typings
    const bottles = count ? cameOf(count.paper) : [0, 0, 0]
    expect(GOODS.map(({ product }) => state.quantityOf(product.id))).toEqual(bottles)
    return this.#count
  }

  /** He knows both papers. Answers whether they were the same. */
  #answersWritten({ paper }: Typing, isSure: boolean) {
    let isSame = false
    answerWritten(this.phone.app, ({ id }) => {
      if (!isSure) return undefined
      const isIt = this.#purchasesOf(paper).some((one) => one.id === id)
      isSame ||= isIt
      return isIt
    })
    return () => isSame
  }

  #hear(way: Way, typing: Typing, end: string | undefined, isSame: boolean, refusal: object | undefined) {
    // Who was only asked knows no more than before.
    const isRefused = end === 'refused' && (refusal || !typing.isInDoubt)
    typing.isInDoubt = end !== 'saved' && !isRefused && !isSame
    // What is there may be his own first try.
    if (end === 'saved' || (isSame && this.#isThereUntold(typing))) this.saved.push(typing)
    if (isSame && typing.mayCome) this.#dropped.push(typing)
    if (end === 'saved' || isSame) delete this.typings[way]
  }

  #isThereUntold = ({ paper }: Typing) => this.#purchasesOf(paper).length > this.#savedOf(paper).length
  #savedOf = (paper: Paper) => this.saved.filter((one) => one.paper === paper)
  #inDoubt = (paper: Paper) =>
    Object.values(this.typings).filter((one) => one.paper === paper && (one.isInDoubt || one.mayCome))
  /** The same paper, from the other form. He waits for what becomes of that. */
  #isOnItsWay = (typing: Typing) => this.#inDoubt(typing.paper).some((one) => one !== typing)
  #paper = (which: number) => this.papers[which % this.papers.length]!
  #number = (paper: Paper) => `INV-${this.papers.indexOf(paper) + 1}`
  /** By its rate a slip tells which paper it is. */
  #rateOf = (paper: Paper) => 100 + this.papers.indexOf(paper)
  #footOf(paper: Paper) {
    const sum = this.#rateOf(paper) * paper.bottles.reduce((all, one) => all + one)
    return paper.hasTax ? Math.round(sum * 1.02) : sum
  }

  #owedFor = (purchase: Purchase) => this.phone.world.get(Purchases).toJson(purchase).total_amount

  /** The oldest first. */
  #purchasesOf(paper: Paper) {
    const isIt = ({ notes, receiptNotes, lines }: Purchase) =>
      notes === `paper ${this.papers.indexOf(paper)}` || (receiptNotes && lines[0]!.cost === this.#rateOf(paper))
    return this.phone.world.get(Purchases).all.filter(isIt).toReversed()
  }
}

/** Whether a person who has both before him would say that they may be one paper. */
const isKnownAgain = (earlier: Typing, later: Typing) =>
  (earlier.isNumbered && later.isNumbered) || Math.abs(daysBetween(earlier.day, later.day)) <= 1

const billed = ({ lines }: Purchase, id: string) =>
  lines.reduce((sum, { productId, billed }) => (productId === id ? sum + billed : sum), 0)

/** Of each of the goods, with what came for nothing. */
const cameOf = ({ bottles, free }: Paper) => bottles.map((one, good) => (one > 0 && free === good ? one + FREE : one))

const which = fc.nat(2)
const bottles = fc.constantFrom(0, 12, 24)

walk('typed bills and deliveries', {
  shop: fc.array(
    fc.record({
      supplier: fc.nat(1),
      hasTax: fc.boolean(),
      bottles: fc.tuple(fc.constantFrom(12, 24), bottles, bottles),
      free: fc.option(fc.nat(2), { nil: undefined }),
    }),
    { minLength: 1, maxLength: 3 },
  ),
  begin: async (papers) => new Clerk(papers, await Handset.of()),
  steps: {
    typeSlip: [which, fc.boolean()],
    saveSlip: [troubles, fc.boolean()],
    chooseSupplier: [fc.nat(1), fc.boolean()],
    correctSlip: [],
    dropSlip: [],
    leaveSlip: [],
    count: [which, fc.boolean()],
    saveCount: [troubles, fc.boolean()],
    leaveCount: [],
    colleagueTypes: [which, fc.boolean()],
    restart: [fc.boolean()],
    pass: [],
    stayUp: [],
    sleep: [],
  },
  often: { typeSlip: 3, saveSlip: 4, count: 3, saveCount: 4 },
})

/*
 * Walks through random days of a manager who types, sends and decides transfers while calls fail,
 * stock is sold, nights pass and the app restarts. Sender drives one TransferState on a Handset
 * and keeps its own record of what was typed, sent and left in doubt. Steps compare the page with
 * that record, and close compares the record with the transfers and bookings on the server. A send
 * without a known outcome stays in doubt over later steps, until a repeat of the same request
 * settles it.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { type Transfer, Transfers } from '#backend/stock/Transfers.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { transferDecision } from '#data/stock/transfers/transferDecision.ts'
import { TransferState } from './TransferState.ts'

const MANAGER = '9000000003'
const DAY_MS = 24 * 3_600_000
const INDIA_MS = 5.5 * 3_600_000

/** "2 3": so many bottles of the first and of the second good. */
type Lines = Map<string, number>

/**
 * A request as one line of text, in the form that #told gives a transfer of the server, so that
 * both sides compare as strings. It is sure once a send was answered.
 */
interface Sent {
  readonly what: string
  isSure: boolean
}

/** A manager who sends bottles from one of his three shops to another. */
class Sender {
  readonly phone: Handset
  readonly shelves: ShelfWatch
  readonly shops: readonly { readonly id: string; readonly name: string }[]
  readonly goods: ReturnType<typeof onShelf>
  /**
   * How many transfers were there before the walk. New ones stand at the front of the list, so
   * with 5 known and 7 there now, the first 2 belong to the walk.
   */
  readonly #known: number
  /** What he has typed for each shop, and not sent. */
  readonly typed = new Map<string, Lines>()
  readonly sent: Sent[] = []
  /** Of each shop, what nobody knows about. */
  readonly doubts = new Map<string, Sent>()
  /** Whom he has chosen on this page. */
  receiver: string | undefined
  #page: TransferState | undefined
  /** When he has typed last for each shop. */
  readonly #touched = new Map<string, Date>()

  constructor(goods: ReturnType<typeof onShelf>, phone: Handset) {
    const { world } = phone
    this.phone = phone
    this.goods = goods
    this.shelves = new ShelfWatch(world)
    const { shopIds } = world.get(People).known(MANAGER)
    this.shops = world
      .get(Shops)
      .all.filter(({ id }) => shopIds.includes(id))
      .slice(0, 3)
    this.shelves.others((shelves) => {
      for (const { id } of this.shops) shelves.fill(id, goods)
    })
    this.#known = this.#transfers.length
    // A restart takes the page and the receiver chosen on it. What was typed and what is in doubt
    // stay on record, since the next page has to bring them back.
    phone.onRestart = () => {
      this.#page = undefined
      this.receiver = undefined
    }
  }

  /** Chooses the sender; what he had typed for that shop comes back. */
  async from(which: number) {
    const page = this.#open()
    const shop = this.shops[which]!
    // After a request of an earlier time its own receiver stays, until he chooses another sender.
    const isOther = page.from?.id !== shop.id
    page.sendFrom(shop)
    // The page drops a receiver who becomes the sender, and so does the record.
    if (this.receiver === shop.id) this.receiver = undefined
    await this.phone.pass(2000)
    // A locked page shows the receiver of its request in doubt, so the choice made on this page is
    // compared only when it isn't locked.
    if (isOther && this.receiver && !page.entry.saving.locked)
      expect(this.#name(page.to?.id)).toBe(this.#name(this.receiver))
    const shown = page.lines.map(({ productId }) => productId)
    // What nobody has touched for a day is forgotten.
    const rest = this.phone.clock.now().getTime() - (this.#touched.get(shop.id)?.getTime() ?? 0)
    // A shop that was never touched counts from 1970 and so has always rested long enough. Lines
    // still shown after a day are kept on record, and the check below then expects them.
    if (shown.length === 0 && rest >= DAY_MS) this.typed.delete(shop.id)
    if (!this.doubts.has(shop.id)) expect(shown).toEqual([...(this.typed.get(shop.id)?.keys() ?? [])])
  }

  async to(which: number) {
    const page = this.#open()
    const shop = this.shops[which]!
    // The cases in which a receiver can't be chosen: no sender yet, the sender himself, or a
    // request in doubt that must not change.
    if (!page.from || page.from.id === shop.id || page.entry.saving.locked) return
    page.sendTo(shop)
    this.receiver = shop.id
    await this.phone.pass(1000)
  }

  async add(good: number, bottles: number) {
    const page = this.#open()
    const { from, entry } = page
    const { product } = this.goods[good % this.goods.length]!
    if (!from || entry.saving.locked) return
    const available = this.shelves.bottles(from.id, product.id)!
    const before = page.lines
    // Whatever was only chosen before, and however long ago.
    if (before.length === 0) expect(page.day).toBe(new FormDay(this.phone.app).day)
    page.add({ productId: product.id, productName: product.name, size: product.size, available })
    // The page cuts this to what is available, but the record keeps the number typed: with 9 asked
    // for and 4 there, the line has 4 and the record 9. Only the products and their order are
    // compared later.
    page.setQuantity(product.id, bottles)
    const typed = this.typed.get(from.id) ?? new Map()
    // setQuantity makes a new list each time, so only the content tells whether anything changed.
    // Typing the same again doesn't count as a touch.
    if (JSON.stringify(page.lines) !== JSON.stringify(before)) this.#touched.set(from.id, this.phone.clock.now())
    this.typed.set(from.id, typed.set(product.id, bottles))
    await this.phone.pass(1000)
  }

  async send(tries: readonly Trouble[]) {
    const page = this.#open()
    const { from, to, entry } = page
    if (!page.isReady || !from || !to) return
    const lines = page.toSend.map(({ productId, quantity }) => `${productId.slice(-1)}: ${quantity}`)
    const what = `${page.day}, ${this.#name(from.id)} to ${this.#name(to.id)}, ${lines}`
    const doubt = this.doubts.get(from.id)
    // A request in doubt must go out again as it was, with the same day, shops and lines;
    // otherwise the server could book it twice.
    if (doubt) expect(what).toBe(doubt.what)
    const one = doubt ?? { what, isSure: false }
    if (!doubt) this.sent.push(one)
    let answer: Awaited<ReturnType<typeof page.send>>
    for (const trouble of tries) {
      answer = await this.phone.during(trouble, 'POST /api/inventory/transfers', () => page.send())
      // Tries go on only while the outcome is unknown. A restart during the call clears the page,
      // and then this one is no longer his.
      if (entry.saving.state !== 'unknown' || this.#page !== page) break
    }
    // An answer makes the request sure. A refused one is struck from the record, so close reports
    // it if it is there after all. Anything else leaves it in doubt.
    if (answer) {
      one.isSure = true
      this.doubts.delete(from.id)
      this.typed.delete(from.id)
    } else if (entry.saving.state === 'refused') {
      this.sent.splice(this.sent.indexOf(one), 1)
      this.doubts.delete(from.id)
    } else this.doubts.set(from.id, one)
    await this.phone.pass(1000)
  }

  /** He is the receiver, too. */
  async decide(which: number, end: 'approved' | 'rejected', trouble: Trouble) {
    const own = this.#transfers
      .slice(0, this.#transfers.length - this.#known)
      .filter(({ status }) => status === 'pending')
    // With nothing pending the index is NaN, which finds no transfer, and the step ends.
    const one = own[which % own.length]
    if (!one) return
    const decision = transferDecision(this.phone.app, one.id)
    const call = `POST /api/inventory/transfers/${one.id}`
    const told = await this.phone.during(trouble, call, () => decision.decide(end, 'Too many'))
    // Without an outcome nothing is claimed about the status, as the call may or may not have
    // arrived.
    if (told) expect(this.#transfers.find(({ id }) => id === one.id)?.status).toBe(told)
  }

  sell(which: number, good: number, bottles: number) {
    const { product } = this.goods[good % this.goods.length]!
    // A negative number puts bottles on the shelf instead of taking them.
    this.shelves.others((shelves) => shelves.move(this.shops[which]!.id, product.id, -bottles))
  }

  /** The page stays open meanwhile: its day is the one on which he has begun, and whom he has chosen begins nothing. */
  async sleepUntil(time: string) {
    const page = this.#page
    const day = page?.day
    await this.phone.sleepUntil(time)
    // Without an open page there is no day to compare.
    if (!page) return
    expect(page.day).toBe(page.lines.length > 0 ? day : new FormDay(this.phone.app).day)
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  /** Each request is there once, and each bottle has moved once. */
  async close() {
    await this.phone.pass()
    const made = this.#transfers.slice(0, this.#transfers.length - this.#known)
    const left = made.map((one) => this.#told(one))
    // Each match is taken out of the list, so two equal requests need two transfers. What is left
    // over must be matched by doubts, one for each; a doubt without a transfer is fine, as it
    // never arrived.
    for (const { what } of this.sent.filter(({ isSure }) => isSure)) {
      if (!left.includes(what)) expect.fail(`Told as sent, and not there: ${what}`)
      left.splice(left.indexOf(what), 1)
    }
    const doubts = this.sent.filter(({ isSure }) => !isSure).map(({ what }) => what)
    for (const what of left) {
      if (!doubts.includes(what)) expect.fail(`Nobody has sent this, or only once: ${what}`)
      doubts.splice(doubts.indexOf(what), 1)
    }
    // Only approved transfers move bottles, and each line must show as one arrival of its size.
    // Both lists are sorted as text, 10 before 9, which does no harm since both are sorted alike.
    const moved = made.filter(({ status }) => status === 'approved').flatMap(({ lines }) => lines)
    expect(
      this.shelves.booked
        .filter(({ change }) => change > 0)
        .map(({ change }) => change)
        .toSorted(),
    ).toEqual(moved.map(({ quantity }) => quantity).toSorted())
  }

  get #transfers(): readonly Transfer[] {
    return this.phone.world.get(Transfers).all
  }

  #open() {
    // Whatever he asks for, he hasn't asked for before.
    answerWritten(this.phone.app, false)
    this.#page ??= new TransferState(this.phone.app)
    return this.#page
  }

  #name = (id: string | undefined) => this.shops.find((shop) => shop.id === id)?.name

  #told = ({ day, fromShopId, toShopId, lines }: Transfer) => {
    const told = lines.map(({ productId, quantity }) => `${productId.slice(-1)}: ${quantity}`)
    // Shifts the moment by India's 5:30 before cutting out the date: 20:00 UTC on the 14th is
    // 01:30 on the 15th there.
    const there = new Date(Date.parse(day) + INDIA_MS).toISOString().slice(0, 10)
    return `${there}, ${this.#name(fromShopId)} to ${this.#name(toShopId)}, ${told}`
  }
}

const shop = fc.nat(2)
/**
 * There may be only one good, so the steps take this number modulo their count.
 */
const good = fc.nat(1)

// Shelves without goods are filtered out, since that modulo needs at least one. The nights end
// shortly before midnight, shortly after it or in the early morning, where the day of a transfer
// is easiest to get wrong.
walk('bottles between shops', {
  shop: randomGoods.filter(({ length }) => length > 0),
  begin: async (goods) => new Sender(onShelf(goods), await Handset.of(MANAGER)),
  steps: {
    from: [shop],
    to: [shop],
    add: [good, fc.integer({ min: 1, max: 9 })],
    send: [tries],
    decide: [fc.nat(3), fc.constantFrom('approved', 'rejected'), troubles],
    sell: [shop, good, fc.integer({ min: -9, max: 9 })],
    sleepUntil: [fc.constantFrom('23:50', '00:10', '04:10')],
    restart: [fc.boolean()],
    pass: [],
  },
  often: { from: 2, to: 2, add: 3, send: 3 },
})

import fc from 'fast-check'
import { expect, vi } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { Chats } from '#backend/chat/Chats.ts'
import { DaySources } from '#backend/corrections/DaySources.ts'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { DayCloses } from '#backend/day-close/DayCloses.ts'
import { People } from '#backend/people/People.ts'
import { DailySales, paidOf } from '#backend/sales/DailySales.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { walk } from '#core/randomDays/walk.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { SaleFinanceClient, type SaleFinanceStep } from '#data/desk/day-close/SaleFinanceClient.ts'
import { CloseState } from './close/CloseState.ts'

// To draw the pages for each day's reports would take most of the time.
vi.mock('#backend/media/pdfOf.ts', async (original) => {
  const { pdfOf } = await original<typeof import('#backend/media/pdfOf.ts')>()
  return { pdfOf, pdfOfPhotos: async () => pdfOf([]) }
})

const MANAGER = '9000000003'
const DAY_MS = 86_400_000
const SALE = 'POST /api/sales/smart-sale/sale-only-manifests'
const MONEY = 'POST /api/sales/smart-sale/correction-manifests'

/** A manager who closes yesterday on one phone or the other, while its sheet may go back and come again. */
class Closer {
  readonly phones: readonly Handset[]
  readonly day: IsoDay
  /** Of the sheet, as it stands there. */
  readonly cash: number
  /** What he was told on each of his phones. */
  readonly paid = new Map<number, SaleFinanceStep>()

  constructor(phones: readonly Handset[]) {
    this.phones = phones
    this.day = new Date(this.#clock.now().getTime() - DAY_MS).toISOString().slice(0, 10) as IsoDay
    this.cash = paidOf(this.#sheet).cash
    for (const line of this.#sheet.lines) this.#sales.count(this.#sheet, line, line.qty)
  }

  /** "Lock the pages", "Record the sale", "Close it". Answers whether he has read that it is closed. */
  async closeSale(which: number, tries: readonly Trouble[]): Promise<boolean> {
    const state = new CloseState(this.phones[which]!.app, this.#input)
    state.typeDay(this.day)
    await this.phones[which]!.until(state.lookUp())
    state.typePages(`${this.#sheet.pages.length}`)
    const isClosed = await this.#goOn(which, state, SALE, tries)
    if (isClosed) expect(this.#close?.has('close'), 'the sale is closed').toBe(true)
    return isClosed
  }

  /** Its payment goes into the books. */
  async pay(which: number, tries: readonly Trouble[]) {
    const phone = this.phones[which]!
    const { app } = phone
    if (!this.#close?.has('close')) return
    const { stillCurrent, groupId, shopId, userId } = this.#input
    const opening = { groupId, shopId, userId, stillCurrent, businessDay: this.day, manifestId: this.#close.id }
    const client = await SaleFinanceClient.open(app, opening)
    let step = await phone.until(client.load())
    if (this.paid.has(which)) expect(step?.stage, 'told as paid before').toBe('settled')
    for (const trouble of tries) {
      if (!step || phone.app !== app) return
      if (step.stage === 'settled') break
      const before: SaleFinanceStep = step
      step = await phone.during(trouble, SALE, () => client.advance().catch(() => before))
    }
    if (step?.stage !== 'settled' || phone.app !== app) return
    expect(this.#booked, 'told as paid').toEqual([this.cash])
    this.paid.set(which, step)
  }

  /** Counts the till, and has a photo for each of its figures. */
  count(rupees: number) {
    const { world } = this.phones[0]!
    if (world.get(DayCloses).isClosed(this.#input.shopId, this.day)) return
    const text = `{"denominations":{"500":40},"upi":{"PhonePe":${rupees}},"expenses":{"Chai":60}}`
    const { shopId, userId } = this.#input
    const { id, figures } = world.get(NightForms).add({ shopId, day: this.day, actorId: userId, text })
    for (const [field, amount] of Object.entries(figures)) {
      world.get(DaySources).prove({ record_id: id, field }, amount)
    }
  }

  async closeMoney(which: number, tries: readonly Trouble[]): Promise<boolean> {
    const settled = this.paid.get(which)
    if (!settled) return false
    const state = new CloseState(this.phones[which]!.app, { ...this.#input, settled })
    const isClosed = await this.#goOn(which, state, MONEY, tries)
    const isThere = this.phones[0]!.world.get(DayCloses).isClosed(this.#input.shopId, this.day)
    if (isClosed) expect(isThere, 'the money is closed').toBe(true)
    return isClosed
  }

  /** The sheet goes back to whoever has written it, or comes again. */
  sendBack(isBack: boolean) {
    const sheet = this.#sheet
    if (sheet.status === 'approved') return
    Object.assign(sheet, { status: isBack ? 'rejected' : 'pending' })
  }

  restart = (which: number, isWarned: boolean) => this.phones[which]!.restart(isWarned)
  pass = () => this.phones[0]!.pass()

  /** However often it was begun, the day ends closed, and its cash has come once. */
  async close() {
    await this.pass()
    this.sendBack(false)
    const none: Trouble[] = Array.from({ length: 12 }, () => 'none')
    const until = async (what: string, step: () => Promise<boolean>) => {
      for (let tries = 0; tries < 4; tries++) if (await step()) return
      expect.fail(`${what} can't be closed`)
    }
    await until('The sale', () => this.closeSale(0, none))
    await this.pay(0, none)
    expect(this.#booked).toEqual([this.cash])
    this.count(900)
    await until('The money', () => this.closeMoney(0, none))
  }

  /** Confirms what comes next, for as long as he has patience. */
  async #goOn(which: number, state: CloseState, call: string, tries: readonly Trouble[]): Promise<boolean> {
    const phone = this.phones[which]!
    const { app } = phone
    for (const trouble of tries) {
      if (state.step === 'closed') return true
      if (!state.canGoOn) return false
      await phone.during(trouble, call, () => state.advance())
      if (phone.app !== app) return false
    }
    return state.step === 'closed'
  }

  get #input() {
    const { world } = this.phones[0]!
    const group = world.get(Chats).groups.find(({ form }) => form.profile === 'sales')!
    return {
      groupId: group.id,
      shopId: group.form.shopId!,
      userId: world.get(People).known(MANAGER).id,
      stillCurrent: () => true,
      messages: () => [],
      older: () => undefined,
      days: () => [],
      mayClose: true,
      findQuestion: async () => undefined,
    }
  }
  get #clock() {
    return this.phones[0]!.clock
  }
  get #sales() {
    return this.phones[0]!.world.get(DailySales)
  }
  get #sheet() {
    return this.#sales.all.find((one) => one.shopId === this.#input.shopId && one.day === this.day)!
  }
  get #close() {
    const { world } = this.phones[0]!
    return world.get(DayCloses).all.find(({ day, shopId }) => day === this.day && shopId === this.#input.shopId)
  }
  /** The cash that the close has brought into somebody's hands. */
  get #booked(): readonly number[] {
    const { entries } = this.phones[0]!.world.get(CashBook)
    return entries.filter(({ about }) => about?.type === 'sale_close').map(({ amount }) => amount)
  }
}

/** Few: what happens between two steps matters, and he goes on the next time. */
const tries = fc.array(troubles, { minLength: 1, maxLength: 4 })
const phone = fc.nat(1)

walk('the close of a day', {
  shop: fc.constant(0),
  begin: async () => {
    const first = await Handset.of(MANAGER)
    return new Closer([first, await Handset.of(MANAGER, first)])
  },
  steps: {
    closeSale: [phone, tries],
    pay: [phone, tries],
    count: [fc.constantFrom(900, 1200)],
    closeMoney: [phone, tries],
    sendBack: [fc.boolean()],
    restart: [phone, fc.boolean()],
    pass: [],
  },
  often: { closeSale: 5, pay: 4, closeMoney: 3, sendBack: 3 },
  mostSteps: 15,
})

import fc from 'fast-check'
import { expect } from 'vitest'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { Transfers } from '#backend/stock/Transfers.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { World } from '#backend/World.ts'
import { SlipState } from '#classic/features/purchases/slip-entry/SlipState.ts'
import { SaleEntryState } from '#classic/features/sales/sales-entry/SaleEntryState.ts'
import { SetupState } from '#classic/features/sales/sales-entry/SetupState.ts'
import { ResultState } from '#classic/features/sales/smart-sale/result/ResultState.ts'
import { StartState } from '#classic/features/sales/smart-sale/StartState.ts'
import { TransferState } from '#classic/features/stock/transfers/TransferState.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { Handset, type Trouble, tries } from '#core/randomDays/Handset.ts'
import { onShelf } from '#core/randomDays/randomGoods.ts'
import { walk } from '#core/randomDays/walk.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, businessToday, DAY_MS, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'

const [MANAGER, OWNER] = ['9000000003', '9000000001'] as const
const RATE = 10
const [RUM] = onShelf([{ name: 'Old Fort', size: '750ml', category: 'Whisky', mrp: RATE, bottles: 99_999 }])
const { id: rum } = RUM!.product

type What = 'expense' | 'transfer' | 'delivery' | 'sale'

/** A page as long as it is open: that is over nights, and from one entry to the next. */
interface Page {
  /** What stands in it. */
  readonly number: number | undefined
  readonly isLocked: boolean
  /** `day`: of the thing itself. On the page he chooses it only where it isn't the usual one. */
  write(number: number, day: IsoDay): unknown
  /** Answers whether it is told as saved. */
  send(): Promise<boolean>
  /** He has called it the same as what is there. */
  readonly wasThere: boolean
}

interface Door {
  /** Of the two phones: a colleague has the other one. */
  readonly phone: 0 | 1
  readonly call: string
  readonly open: (phone: Handset) => Promise<Page>
  /** It is gone once its entry is there; other pages take the next one. */
  readonly closes?: true
  /** What is typed there and not sent is offered again for a day. */
  readonly offers?: true
}

const shopsOf = (world: World) => [world.get(Shops).all[0]!, world.get(Shops).all[1]!] as const

const expense = async (phone: Handset): Promise<Page> => {
  const form = new KharchState(phone.app, shopsOf(phone.world)[0].id)
  await phone.until(Promise.all([form.categories.load(), form.entry.ready]))
  return {
    get number() {
      return Number(form.amount) || undefined
    },
    get isLocked() {
      return form.saving.locked
    },
    get wasThere() {
      return form.saving.there !== undefined
    },
    write: (number) => form.change({ amount: `${number}`, headKey: 'tea_snacks' }),
    send: async () => (await form.save()) !== undefined,
  }
}

const transfer = async (phone: Handset): Promise<Page> => {
  const page = new TransferState(phone.app)
  const [from, to] = shopsOf(phone.world)
  page.sendFrom(from)
  await phone.until(page.entry.ready)
  if (!page.entry.saving.locked) page.sendTo(to)
  return {
    get number() {
      return page.lines[0]?.quantity
    },
    get isLocked() {
      return page.entry.saving.locked
    },
    get wasThere() {
      return page.entry.saving.there !== undefined
    },
    write: (number) => {
      page.add({ productId: rum, productName: 'Old Fort', size: '750ml', available: 99_999 })
      page.setQuantity(rum, number)
    },
    send: async () => (await page.send()) !== undefined,
  }
}

const delivery = async (phone: Handset): Promise<Page> => {
  const [{ id: shopId, name: shopName }] = shopsOf(phone.world)
  const form = new SlipState(phone.app, { shopId, shopName })
  await phone.until(form.entry.ready)
  return {
    get number() {
      return form.lines[0]?.bottles
    },
    get isLocked() {
      return form.saving.locked
    },
    get wasThere() {
      return form.saving.there !== undefined
    },
    write: (number) => {
      const { id, name } = phone.world.get(Suppliers).all[0]!
      form.setVendor({ id, name })
      const line = form.add({ ...RUM!.product, displayName: 'Old Fort' } as never)
      line.setBottles(number)
      line.setRate(RATE)
      form.setFooter(number * RATE)
    },
    send: async () => (await form.save()).end === 'saved',
  }
}

const typedSale = async (phone: Handset): Promise<Page> => {
  const [{ id: shopId }] = shopsOf(phone.world)
  const setup = new SetupState(phone.app, shopId)
  let form: SaleEntryState | undefined
  return {
    get number() {
      return form && ([...form.quantities.values()][0] || undefined)
    },
    get isLocked() {
      return form?.locked ?? false
    },
    get wasThere() {
      return form?.sale.saving.there !== undefined
    },
    write: async (number, day) => {
      const { today } = phone.app.get(ServerClock)
      if (day === today) setup.dayOfEntry.choosePreset('Today')
      else if (day !== addDays(today, -1)) setup.dayOfEntry.chooseDay(day)
      else if (setup.dayOfEntry.label !== 'Yesterday') setup.dayOfEntry.choosePreset('Yesterday')
      form = new SaleEntryState(phone.app, shopId, { day: setup.day })
      await phone.until(form.load())
      if (form.locked) return
      form.type(rum, `${number}`)
      form.sale.addImages(['/api/sales/register-photos/1'])
    },
    send: async () => {
      if (!form?.locked) form?.review()
      if ((await form?.submit()) !== 'saved') return false
      form = undefined
      return true
    },
  }
}

const photographedSale = async (phone: Handset): Promise<Page> => {
  const start = new StartState(phone.app)
  await phone.until(start.start())
  let form: ResultState | undefined
  let chosenOn: IsoDay | undefined
  return {
    get number() {
      return form?.sold[0]?.quantity
    },
    get isLocked() {
      return form?.isLocked ?? false
    },
    get wasThere() {
      return form?.entry.saving.there !== undefined
    },
    write: async (number, day) => {
      const { evening } = phone.app.get(ServerClock)
      // Who enters what was sold today sees no reason to look at the day, unless he has chosen one here a while ago.
      if (day !== evening || chosenOn === evening) {
        await phone.until(start.chooseDay(day))
        chosenOn = evening
      }
      const { work } = start
      if (!work) return
      const row = { product_id: rum, quantity: number, image_rate: RATE, amount: number * RATE, opening_stock: 99_999 }
      if (!work.result) work.take(readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: [row] })))
      form = new ResultState(phone.app, work, work.result!)
      form.start()
      await phone.until(form.entry.ready)
      if (!form.isLocked) form.fillCash()
    },
    send: async () => {
      await form?.submit({ warn: async () => {}, confirm: async () => true })
      const isSaved = form?.entry.saving.state === 'saved'
      if (!isSaved && !form?.entry.saving.there) return false
      form = undefined
      await start.startAnew()
      return isSaved
    },
  }
}

const doors: Readonly<Record<What, readonly Door[]>> = {
  expense: [0, 1].map((at) => ({
    phone: at as 0 | 1,
    call: 'POST /api/finance/expenses',
    open: expense,
    closes: true,
  })),
  transfer: [0, 1].map((at) => ({
    phone: at as 0 | 1,
    call: 'POST /api/inventory/transfers',
    open: transfer,
    offers: true,
  })),
  delivery: [0, 1].map((at) => ({
    phone: at as 0 | 1,
    call: 'POST /api/inventory/purchases',
    open: delivery,
    closes: true,
    offers: true,
  })),
  sale: [
    { phone: 0, call: 'POST /api/sales/daily-sales', open: typedSale },
    { phone: 0, call: 'POST /api/sales/smart-sale/finalize', open: photographedSale },
  ],
}

/** Something that has happened in the shop, and belongs into the books once. */
interface Thing {
  readonly what: What
  /** Rupees or bottles. No two have the same. */
  readonly number: number
  readonly day: IsoDay
  /** On which he has entered it: where a page takes no other day, it is booked on that one. */
  readonly entered: Set<IsoDay>
  isThere: boolean
  /** His last try. */
  last?: { readonly door: Door; readonly day: IsoDay }
}

/**
 * A manager and his colleague, with two ordinary habits: their pages stay open until the app ends, and what didn't get
 * through by one door they enter by another, on the same evening or later.
 */
class Shop {
  readonly #phones: readonly Handset[]
  readonly #things: Thing[] = []
  readonly #pages = new Map<Door, Page>()
  /** What he has left on each, and when. */
  readonly #left = new Map<Door, { readonly number: number; readonly at: Date }>()
  #last = 1100

  constructor(phones: readonly Handset[]) {
    this.#phones = phones
    const { world } = phones[0]!
    for (const { id } of shopsOf(world)) world.get(Shelves).fill(id, [RUM!])
    for (const [at, phone] of phones.entries())
      phone.onRestart = () => {
        for (const door of this.#pages.keys()) if (door.phone === at) this.#pages.delete(door)
      }
  }

  /** Today. A day has one sale. */
  happen(what: What) {
    const day = this.#today
    if (what === 'sale' && this.#things.some((one) => one.what === what && one.day === day)) return
    this.#last += 1
    this.#things.push({ what, number: this.#last, day, entered: new Set(), isThere: false })
  }

  /** He opens a page, and only looks at it. */
  open(what: What, which: number) {
    return this.#page(doors[what][which]!)
  }

  /** Enters what he holds to be missing in the books, or goes on with what stands on the page. */
  async enter(what: What, which: number, tries: readonly Trouble[]) {
    const door = doors[what][which]!
    const page = await this.#page(door)
    const thing = await this.#write(door, page)
    if (thing) await this.#send(door, page, thing, tries)
  }

  /** Fills it in, and is called away. */
  async begin(what: What, which: number) {
    const door = doors[what][which]!
    await this.#write(door, await this.#page(door))
  }

  sleep = (time: string) => this.#phones[0]!.sleepUntil(time)
  restart = (which: number, isWarned: boolean) => this.#phones[which]!.restart(isWarned)
  pass = () => this.#pass()

  /** Whatever he has tried before, and wherever: each thing is there once, and on its own day. */
  async close() {
    await this.#pass()
    for (const what of Object.keys(doors) as What[])
      for (let turn = 0; turn < 4 + 2 * this.#things.length; turn++) await this.enter(what, turn % 2, ['none', 'none'])
    await this.#pass()
    const { world } = this.#phones[0]!
    for (const { what, number, day, entered } of this.#things) {
      const days = booked[what](world, number)
      expect(days, `${what} ${number} of ${day}`).toHaveLength(1)
      expect(what === 'sale' ? [day] : [...entered], `${what} ${number} of ${day}`).toContain(days[0])
    }
  }

  async #write(door: Door, page: Page): Promise<Thing | undefined> {
    const { number } = page
    if (number !== undefined) return this.#things.find((one) => one.number === number)
    const what = (Object.keys(doors) as What[]).find((one) => doors[one].includes(door))
    const thing = this.#things.find((one) => one.what === what && !one.isThere)
    // Two days later he no longer thinks of another door, and looks what has become of his first try.
    const isForgotten = thing?.last && thing.last.door !== door && addDays(thing.last.day, 1) < this.#today
    if (!thing || isForgotten) return undefined
    thing.entered.add(this.#today)
    await page.write(thing.number, thing.day)
    this.#left.set(door, { number: thing.number, at: this.#now })
    await this.#pass(1000)
    return thing
  }

  async #send(door: Door, page: Page, thing: Thing, tries: readonly Trouble[]) {
    const phone = this.#phones[door.phone]!
    // What was sent by another door may still arrive, and no phone can call it back.
    if (thing.last?.door !== door) await this.#pass()
    thing.last = { door, day: this.#today }
    const { app } = phone
    answerWritten(app, (one) => isSame(one, thing))
    for (const trouble of tries) {
      const isSaved = await phone.during(trouble, door.call, () => page.send())
      if (phone.app !== app) return
      if (isSaved || page.wasThere) {
        thing.isThere = true
        this.#left.delete(door)
        if (door.closes) this.#pages.delete(door)
        return
      }
    }
  }

  async #page(door: Door): Promise<Page> {
    const open = this.#pages.get(door)
    if (open) return open
    const page = await door.open(this.#phones[door.phone]!)
    const left = this.#left.get(door)
    if (door.offers && left && this.#now.getTime() - left.at.getTime() < DAY_MS) expect(page.number).toBe(left.number)
    this.#pages.set(door, page)
    return page
  }

  #pass = (ms?: number) => this.#phones[0]!.pass(ms)

  get #now(): Date {
    return this.#phones[0]!.clock.now()
  }
  /** Until four in the morning it is the evening before. */
  get #today(): IsoDay {
    return this.#phones[0]!.app.get(ServerClock).evening
  }
}

/** He knows what he has sold, paid and sent. */
const isSame = ({ amount, goods }: WrittenEntry, { number }: Thing): boolean =>
  amount === number || amount === number * RATE || [...(goods?.values() ?? [])].includes(number)

/** On which days the books have it. */
const booked: Readonly<Record<What, (world: World, number: number) => readonly string[]>> = {
  expense: (world, number) =>
    world.get(Expenses).all.flatMap(({ amount, expense_date }) => (amount === number ? bookedOn(expense_date) : [])),
  transfer: (world, number) =>
    world.get(Transfers).all.flatMap(({ lines, day }) => (lines[0]?.quantity === number ? bookedOn(day) : [])),
  delivery: (world, number) =>
    world
      .get(Purchases)
      .all.flatMap(({ lines, receiptDate = '' }) => (lines[0]?.billed === number ? bookedOn(receiptDate) : [])),
  sale: (world, number) => world.get(DailySales).all.flatMap(({ lines, day }) => (lines[0]?.qty === number ? day : [])),
}
const bookedOn = (time: string) => dayOf(time, businessToday) ?? ''

const what = fc.constantFrom<What>('expense', 'transfer', 'delivery', 'sale')
const which = fc.nat(1)

walk('pages that stay open, and other doors', {
  shop: fc.constant(0),
  begin: async () => {
    const first = await Handset.of(MANAGER)
    return new Shop([first, await Handset.of(OWNER, first)])
  },
  steps: {
    happen: [what],
    open: [what, which],
    enter: [what, which, tries],
    begin: [what, which],
    sleep: [fc.constantFrom('09:00', '20:00', '23:50', '00:30')],
    restart: [which, fc.boolean()],
    pass: [],
  },
  often: { happen: 4, enter: 6, open: 2, begin: 2 },
  mostSteps: 20,
})

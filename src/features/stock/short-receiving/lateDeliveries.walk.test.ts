import fc from 'fast-check'
import { expect } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { onShelf } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { ApiShortRecoveryClient } from '#data/stock/purchases/ShortRecoveryClient.ts'
import { ReceiveState } from './ReceiveState.ts'

const GOODS = onShelf(
  ['Old Fort', 'Kite'].map((name) => ({ name, size: '750ml', category: 'Whisky', mrp: 900, bottles: 60 })),
)
const SHORT = 31

/** What a lorry has brought later, with the paper that came along. */
interface Slip {
  readonly good: number
  readonly bottles: number
  readonly reference: string
}

/** A manager whose supplier still owes him bottles of two brands. */
class Storeman {
  readonly phone: Handset
  readonly shelves: ShelfWatch
  /** Not written down yet, as far as he knows. */
  slips: readonly Slip[] = []
  readonly told: Slip[] = []
  /** He has gone away while they were in doubt: entered anew, they may be there already. */
  readonly #left = new Set<Slip>()
  #dialog: { readonly state: ReceiveState; readonly leave: () => void; readonly slip: Slip } | undefined
  #lorries = 0

  constructor(phone: Handset) {
    const { world } = phone
    this.phone = phone
    const shop = world.get(Shops).all[0]!
    this.shelves = new ShelfWatch(world)
    this.shelves.others((shelves) => {
      shelves.fill(shop.id, GOODS)
      const lines = GOODS.map(({ product: { id: productId, name, brand, size } }) => ({
        ...{ id: crypto.randomUUID(), productId, name, brand, size, billed: 48, short: SHORT, cost: 100 },
      }))
      const bill = {
        shopId: shop.id,
        shopName: shop.name,
        vendorId: '',
        vendorName: '',
        number: 'A-1',
        photos: [],
        lines,
      }
      this.#purchases.all = []
      this.#purchases.enter(bill, world.get(People).known('9000000001'))
    })
    phone.onRestart = () => {
      this.#dialog = undefined
    }
  }

  /** 1, 2, 4, 8, 16: whatever the sum, he sees which of them are in it. */
  lorry(good: number) {
    const bottles = 2 ** [...this.slips, ...this.told].filter((one) => one.good === good).length
    if (bottles < SHORT) this.slips = [...this.slips, { good, bottles, reference: `L-${++this.#lorries}` }]
  }

  async record(which: number, trouble: Trouble) {
    const dialog = this.#dialog ?? (await this.#open(which))
    if (!dialog) return
    const { state, slip } = dialog
    const isRecorded = await this.phone.during(trouble, 'POST /api/inventory/purchases/', () => state.save())
    // One and the same delivery is never refused because an earlier try has arrived.
    if (trouble === 'none' && this.#dialog && !this.#left.has(slip)) expect(isRecorded, slip.reference).toBe(true)
    if (!isRecorded) return
    this.#isThere(slip)
    this.cancel()
  }

  /** The line's new figures tell him what has come. */
  cancel() {
    if (this.#dialog?.state.locked) this.#left.add(this.#dialog.slip)
    this.#dialog?.leave()
    this.#dialog = undefined
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  /** Each paper is written down once, and its bottles have come once. */
  async close() {
    await this.phone.pass()
    const late = this.#purchases.late.map(({ reference }) => reference)
    expect(new Set(late).size).toBe(late.length)
    for (const { reference } of this.told) expect(late).toContain(reference)
    const bottles = this.#purchases.late.map(({ quantity }) => quantity)
    expect(this.shelves.booked.map(({ change }) => change).toSorted()).toEqual(bottles.toSorted())
  }

  get #purchases() {
    return this.phone.world.get(Purchases)
  }

  #isThere(slip: Slip) {
    this.slips = this.slips.filter((one) => one !== slip)
    this.told.push(slip)
  }

  async #open(which: number) {
    const client = this.phone.app.get(ApiShortRecoveryClient)
    const invoice = (await this.phone.until(client.listShortInvoices(this.#purchases.all[0]!.shopId, 0)))!.invoices[0]!
    const { lines } = (await this.phone.until(client.getRecoveries(invoice)))!
    // By the figures he sees which of his papers are written down already.
    for (const slip of this.slips) {
      if (lines[slip.good]!.recovered & slip.bottles) this.#isThere(slip)
    }
    const next = this.slips[which % this.slips.length]
    if (!next) return undefined
    const state = new ReceiveState(this.phone.app, invoice, lines[next.good]!)
    const { leave } = state
    await this.phone.until(state.entry.ready)
    const slip = state.locked ? this.slips.find(({ reference }) => reference === state.reference) : next
    if (!slip) {
      // It is one that he has found in the figures.
      leave()
      return undefined
    }
    if (!state.locked) {
      state.typeQuantity(String(slip.bottles))
      state.typeReference(slip.reference)
    }
    this.#dialog = { state, leave, slip }
    return this.#dialog
  }
}

walk('bottles that a supplier brings later', {
  shop: fc.constant({}),
  begin: async () => new Storeman(await Handset.of()),
  steps: {
    lorry: [fc.nat(1)],
    record: [fc.nat(5), troubles],
    cancel: [],
    restart: [fc.boolean()],
    pass: [],
  },
  often: { lorry: 3, record: 5 },
})

/*
 * Walks at random through a manager's work on pending purchases, amid network trouble, restarts
 * and a colleague who decides at the same time. `Manager` acts through the app's provider and
 * list, and keeps in `told` what the app answered, while the colleague acts on the backend
 * directly. At the end `close` works off whatever still waits and compares the page, the backend
 * and the booked stock. Whatever is done to the stock by others goes through `shelves.others`, so
 * that the manager's own bookings can be checked alone.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { People } from '#backend/people/People.ts'
import { type Purchase, type PurchaseLine, Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { onShelf } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { type PurchaseList, StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'

const [GOOD] = onShelf([{ name: 'Old Fort', size: '750ml', category: 'Whisky', mrp: 900, bottles: 60 }])
const PATH = 'POST /api/inventory/purchases'
const SALESMAN = '9000000006'
const COLLEAGUE = '9000000001'

type End = 'approved' | 'rejected'

/** A manager who decides about what salesmen have bought, while the owner does the same. */
class Manager {
  readonly phone: Handset
  readonly shelves: ShelfWatch
  readonly shop: { readonly id: string; readonly name: string }
  /** What his page has told, by purchase. */
  readonly told = new Map<string, string>()
  /**
   * Undefined until the page is first opened, and again after a restart, which makes the next step
   * load a new list.
   */
  #list: PurchaseList | undefined
  /**
   * Goes up with each purchase, so that no two have the same number of bottles and a booked change
   * tells which purchase it came from.
   */
  #bought = 0

  /**
   * The shelf is filled through `others`, since `close` expects only approved purchases among the
   * bookings. Existing purchases are cleared before any are entered, so every one the backend
   * holds is of this walk's making.
   */
  constructor(count: number, phone: Handset) {
    const { world } = phone
    this.phone = phone
    this.shop = world.get(Shops).all[0]!
    this.shelves = new ShelfWatch(world)
    this.shelves.others((shelves) => shelves.fill(this.shop.id, [GOOD!]))
    this.#purchases.all = []
    for (let at = 0; at < count; at++) this.buy()
    phone.onRestart = () => {
      this.#list = undefined
    }
  }

  /** Each brings another number of bottles. */
  buy() {
    const { id: productId, name, brand, size } = GOOD!.product
    const line: PurchaseLine = {
      ...{ id: crypto.randomUUID(), productId, name, brand, size },
      ...{ billed: ++this.#bought, short: 0, cost: 100 },
    }
    this.#purchases.enter(
      {
        ...{ shopId: this.shop.id, shopName: this.shop.name, vendorId: '', vendorName: '' },
        ...{ number: undefined, photos: [], lines: [line] },
      },
      this.phone.world.get(People).known(SALESMAN),
    )
  }

  /**
   * `which` wraps around what is shown: 47 with 20 on the page takes the one at index 7. With
   * nothing shown the index is NaN, no purchase is found and the step does nothing.
   */
  async decide(which: number, end: End, trouble: Trouble) {
    const list = await this.#open()
    const shown = list.pages.value ?? []
    const purchase = shown[which % shown.length]
    if (!purchase) return
    const { app } = this.phone
    const provider = app.get(StockPurchaseProvider)
    const saving = new SureSave(app)
    const heard = await this.phone.during(trouble, `${PATH}/${purchase.id}`, () =>
      end === 'approved'
        ? provider.approvePurchase(saving, purchase)
        : provider.rejectPurchase(saving, purchase, 'Too much'),
    )
    // Without a clear answer nothing is noted and the purchase stays on the list, so a later step
    // can try it again.
    if (!heard || heard === 'refused' || heard === 'unknown') return
    // "saved" means that his own decision counted; any other answer is kept as it is and must
    // equal the purchase's final status.
    this.told.set(purchase.id, heard === 'saved' ? end : heard)
    list.drop(purchase.id)
  }

  async more() {
    const list = await this.#open()
    await this.phone.until(list.pages.loadMore())
  }

  /**
   * Picks from what waits in the backend, not from the manager's page, so his list can go on
   * showing a purchase that is already decided. With none waiting this does nothing.
   */
  colleagueDecides(which: number, end: End) {
    const [purchases, me] = [this.#purchases, this.phone.world.get(People).known(COLLEAGUE)]
    const waiting = this.#waiting
    const one = waiting[which % waiting.length]
    if (one) this.shelves.others(() => purchases.decide(one.id, me, { status: end, reason: 'Too much' }))
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  /** He goes on until the page says that all is done. */
  async close() {
    await this.phone.pass()
    const list = await this.#open()
    // What has come since shows when he looks anew.
    if (list.pages.value?.length === 0) await this.phone.until(list.load())
    // `tap` also chooses the purchase, so one that stays on the list doesn't hold up the others.
    // All that is left gets rejected without trouble, which adds no further bookings.
    for (let tap = 0; list.pages.value?.length; tap++) {
      // Ends the walk with a clear failure if the list never empties.
      if (tap > 200) expect.fail('There is no end to them')
      await this.decide(tap, 'rejected', 'none')
      await this.phone.until(list.pages.isLoading ? list.pages.loadMore() : Promise.resolve())
    }
    expect(list.pages.value).toEqual([])
    // An empty page isn't proof enough: a purchase still pending in the backend would be one that
    // the page had hidden.
    if (this.#waiting.length > 0) expect.fail(`All are reviewed, it says, and ${this.#waiting.length} wait`)
    expect(list.total).toBe(0)
    const approved: number[] = []
    for (const { id, status, lines, decidedBy } of this.#purchases.all) {
      const told = this.told.get(id)
      if (told) expect(status).toBe(told)
      // What the colleague approved is left out, as those bookings were made through `others`.
      if (status === 'approved' && decidedBy !== this.phone.world.get(People).known(COLLEAGUE).id) {
        approved.push(lines[0]!.billed)
      }
    }
    // Each approval must have booked its bottles exactly once; a repeated booking would make the
    // lists differ. `toSorted` compares numbers as text, so 10 comes before 2, but this does no
    // harm as both sides are sorted alike.
    expect(this.shelves.booked.map(({ change }) => change).toSorted()).toEqual(approved.toSorted())
  }

  get #purchases() {
    return this.phone.world.get(Purchases)
  }

  get #waiting(): readonly Purchase[] {
    return this.#purchases.all.filter(({ status }) => status === 'pending')
  }

  /**
   * Opens the page at the first need and gives the same list from then on, so what was loaded or
   * dropped carries over between steps.
   */
  async #open() {
    if (this.#list) return this.#list
    this.#list = this.phone.app.get(StockPurchaseProvider).pendingApprovals()
    await this.phone.until(this.#list.load())
    return this.#list
  }
}

const which = fc.nat(60)
const end = fc.constantFrom<End>('approved', 'rejected')

// The number drawn for `shop` reaches `begin` as the count of purchases that wait at the start, so
// there is at least one.
walk('purchases that wait for a decision', {
  shop: fc.integer({ min: 1, max: 45 }),
  begin: async (count) => new Manager(count, await Handset.of()),
  steps: {
    buy: [],
    decide: [which, end, troubles],
    more: [],
    colleagueDecides: [which, end],
    restart: [fc.boolean()],
    pass: [],
  },
  often: { decide: 8, colleagueDecides: 4 },
})

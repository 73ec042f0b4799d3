/*
 * Walks a manager through random days of stock corrections, price changes, sales and audits, while
 * requests and the app itself run into trouble. Each step uses the app through a Handset and notes
 * what it was told: saved, refused or left in doubt. Sales and a colleague's prices go straight
 * into the world, past the app. At the end, close() holds those notes against what the world has
 * booked. What was told as saved must be there, and anything beyond it must be covered by a doubt.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { type Audit, Audits } from '#backend/audits/Audits.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import { ProductChanges } from '#backend/stock/ProductChanges.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { ActiveAudit } from '#data/stock/audits/ActiveAudit.ts'
import { PhysicalAuditService } from '#data/stock/audits/PhysicalAuditService.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { StockAdjustment } from './StockAdjustment.ts'

const MANAGER = '9000000003'

/** So many bottles more, or fewer. `end`: what he was told of it. After a no to its repeat the first try may still come. */
interface Correction {
  /**
   * Signed: 3 means three bottles found, -2 means two taken away.
   */
  readonly change: number
  end: 'saved' | 'refused' | 'doubt' | 'may come'
}

type ThreeTroubles = readonly [start: Trouble, submit: Trouble, complete: Trouble]

/** A manager who puts shelves and prices right, and counts what is there. */
class Manager {
  readonly phone: Handset
  readonly shopId: string
  readonly goods: readonly Stocked[]
  readonly shelves: ShelfWatch
  /**
   * By product id, oldest first. A repeated try changes the end of the same object, so one
   * correction stays one entry however often it is sent.
   */
  readonly corrections = new Map<string, Correction[]>()
  /** The last price that he was told to be taken, or a colleague's. */
  readonly prices = new Map<string, number | undefined>()
  /** What may have arrived, and was never cleared up. */
  readonly doubtfulPrices = new Map<string, number[]>()
  /** What he has counted in the audit that runs. */
  readonly counted = new Map<string, number>()
  /**
   * Audits from before his first step. close() leaves them out, since he hasn't begun them.
   */
  readonly #known: ReadonlySet<Audit>
  /** He has begun an audit, and not ended it. */
  #mayRun = false
  /** Of audits that the app didn't outlive: nobody ends them. */
  #left = 0

  constructor(goods: readonly Stocked[], phone: Handset) {
    this.phone = phone
    this.goods = goods
    this.shopId = phone.world.get(Shops).all[0]!.id
    this.shelves = new ShelfWatch(phone.world)
    // close() explains each booked change by one of his corrections, so the first stock goes in
    // through others, just as the sales do.
    this.shelves.others((shelves) => shelves.fill(this.shopId, goods))
    for (const { product } of goods) this.prices.set(product.id, product.mrp)
    this.#known = new Set(phone.world.get(Audits).all)
    // The counts go with the app. An audit that may run moves over to #left, so he can begin
    // another one: after one restart in the middle and a new start, close() allows two that run.
    phone.onRestart = () => {
      this.counted.clear()
      if (this.#mayRun) this.#left += 1
      this.#mayRun = false
    }
  }

  async correct(good: number, change: number, troubles: readonly Trouble[]) {
    const productId = this.#good(good)
    // Nobody takes away what isn't there.
    if (this.shelves.bottles(this.shopId, productId)! + change < 0) return
    // A new form each time. It can come up locked on an earlier correction that is still in doubt,
    // and then that one has to be settled first.
    const form = new StockAdjustment(this.phone.app, { shopId: this.shopId, productId })
    await this.phone.until(form.entry.ready)
    const earlier = this.corrections.get(productId) ?? []
    const inDoubt = earlier.find(({ end }) => end === 'doubt')
    // A locked form keeps its own numbers and the new change is dropped. With +3 in doubt and a
    // step that asks for -2, the form must still say add 3.
    if (form.saving.locked) expect(form.type === 'add' ? form.quantity : -form.quantity).toBe(inDoubt?.change)
    else form.change({ type: change > 0 ? 'add' : 'remove', counted: Math.abs(change), reason: 'Found' })
    // Goes on with the doubtful entry when the form is locked on it. A new one counts as refused
    // until a try says otherwise.
    const correction: Correction = (form.saving.locked && inDoubt) || { change, end: 'refused' }
    if (correction !== inDoubt) this.corrections.set(productId, [...earlier, correction])
    for (const trouble of troubles) {
      // Before the next try he says whether the correction is already in the books.
      if (typeof form.entry.known === 'object')
        await this.phone.until(form.entry.say(this.#isThere(productId, correction)))
      const end = await this.phone.during(trouble, 'POST /api/inventory/stocks/adjust', form.save)
      const mayCome = correction.end === 'doubt' || correction.end === 'may come'
      // A no after a doubt doesn't clear the doubt: unknown and then refused gives 'may come',
      // while refused at the first try stays 'refused'. Anything but saved or refused is a doubt.
      correction.end = end === 'refused' && mayCome ? 'may come' : end === 'saved' || end === 'refused' ? end : 'doubt'
      // Only 'unknown' is worth another try of the same form.
      if (end !== 'unknown') return
    }
  }

  /** `others`: what a colleague makes of it right afterwards. */
  async price(good: number, mrp: number, troubles: readonly Trouble[], others: number | undefined) {
    const productId = this.#good(good)
    // Nobody types the price that stands there.
    if (this.shelves.product(this.shopId, productId)?.mrp === mrp) return
    const list = new ProductProvider(this.phone.app)
    await this.phone.until(list.loadProducts({ shopId: this.shopId, limit: 4000 }))
    // One SureSave for all tries of this price, so that its state tells how the whole series
    // stands.
    const saving = new SureSave(this.phone.app)
    for (const trouble of troubles) {
      const save = () => list.updateProductMrp(saving, productId, mrp)
      const end = await this.phone.during(trouble, `PUT /api/inventory/products/${productId}/pricing`, save)
      if (end === 'applied') {
        this.prices.set(productId, mrp)
        // The colleague comes after him, so the colleague's price is the one to expect from now
        // on.
        if (others) this.#otherPrice(productId, others)
        return
      }
      if (!end || saving.state !== 'unknown') break
    }
    // Not taken and not refused: it may have arrived. With 600 known and 560 in doubt, close()
    // accepts either.
    if (saving.state !== 'refused')
      this.doubtfulPrices.set(productId, [...(this.doubtfulPrices.get(productId) ?? []), mrp])
  }

  async sell(good: number, bottles: number) {
    // Within seconds, as many as he has just corrected: nobody could tell the two.
    await this.phone.pass(30_000)
    // A negative number puts bottles back: -4 moves 4 onto the shelf.
    this.shelves.others((shelves) => shelves.move(this.shopId, this.#good(good), -bottles))
  }

  /** Counts some shelves, and hands the count in, at once or after a rest; what was left open last time goes on. */
  async audit(
    counts: readonly (readonly [good: number, bottles: number])[],
    [start, submit, complete]: ThreeTroubles,
    rests: boolean,
  ) {
    const { phone, shopId, counted } = this
    const audit = phone.app.get(ActiveAudit)
    const begin = () => audit.startAudit({ shopId, type: 'inventory' })
    // Set before the request leaves, because a start whose answer gets lost may still have made an
    // audit.
    this.#mayRun = true
    if (!audit.session) await phone.during(start, 'POST /api/audits/sessions/start', begin)
    const { session } = audit
    // Without a session there is nothing to count in, and an ActiveAudit that the app no longer
    // holds belongs to the time before a restart.
    if (!session || phone.app.get(ActiveAudit) !== audit) return
    const items = await phone.until(phone.app.get(PhysicalAuditService).fetchInventoryItems(shopId))
    for (const [good, bottles] of counts) {
      audit.countProduct(items!.data!.find(({ productId }) => productId === this.#good(good))!, String(bottles))
      // The last count of a shelf stands: 2 and then 3 for the same product leaves 3.
      counted.set(this.#good(good), bottles)
    }
    const path = `POST /api/audits/sessions/${session.id}`
    // When this fails the counts are kept, because the same audit goes on at the next visit.
    if ((await phone.during(submit, `${path}/inventory`, () => audit.submitInventoryAudit())) !== 'saved') return
    expect(audit.stepsLeft).toEqual([])
    if (rests) await phone.pass()
    const saving = new SureSave(phone.app)
    if ((await phone.during(complete, `${path}/complete`, () => audit.completeAudit(saving, ''))) !== 'saved') return
    const { status, stock } = phone.world.get(Audits).all.find(({ id }) => id === session.id)!
    const sent = stock?.items as { product_id: string; actual_quantity: number }[]
    expect(status).toBe('completed')
    // Compared as maps, so the order of the items doesn't matter. Counts from earlier visits to
    // this audit are included.
    expect(new Map(sent.map((item) => [item.product_id, item.actual_quantity]))).toEqual(counted)
    counted.clear()
    this.#mayRun = false
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  async close() {
    await this.phone.pass()
    const running = this.phone.world
      .get(Audits)
      .all.filter((one) => one.status === 'in_progress' && !this.#known.has(one))
    // An upper limit only, since a start in doubt may never have made an audit.
    expect(running.length, 'Audits that run').toBeLessThanOrEqual(this.#left + (this.#mayRun ? 1 : 0))
    for (const { product } of this.goods) {
      const { id, name } = product
      const all = this.corrections.get(id) ?? []
      const changes = this.shelves.booked.filter(({ productId }) => productId === id).map(({ change }) => change)
      const known = all.filter(({ end }) => end === 'saved').map(({ change }) => change)
      const possible = all.filter(({ end }) => end === 'doubt' || end === 'may come').map(({ change }) => change)
      // What is booked beyond the saved ones. With 3, -2, 3 booked and 3 told as saved, -2 and 3
      // are left, and both must be found among the doubts. undefined means that a saved one is
      // missing.
      const left = without(changes, known)
      if (!left || !without(possible, left))
        expect.fail(`${name}: booked were ${changes}; he was told ${known}, and doubts ${possible}`)
      const mrp = this.shelves.product(this.shopId, id)?.mrp
      const isRight = mrp === this.prices.get(id) || this.doubtfulPrices.get(id)?.includes(mrp!)
      if (!isRight) expect.fail(`${name} costs ${mrp}, and not ${this.prices.get(id)}`)
    }
  }

  /** He counts the shelf, and knows what others have done to it. */
  #isThere(productId: string, { change }: Correction): boolean {
    // Changes of the same size can't be told apart, so they are counted: +3 booked twice but told
    // as saved once means that the doubtful one is there.
    const told = this.corrections.get(productId)!.filter((one) => one.change === change && one.end === 'saved')
    const booked = this.shelves.booked.filter((one) => one.productId === productId && one.change === change)
    return booked.length > told.length
  }

  #otherPrice(productId: string, mrp: number) {
    const { world } = this.phone
    world.get(ProductChanges).put(world.get(People).known('9000000001'), productId, { mrp })
    this.prices.set(productId, mrp)
  }

  /**
   * Wraps around, so with a single product both 0 and 1 mean that one. The goods mustn't be empty,
   * as a remainder by 0 gives no index.
   */
  #good = (good: number) => this.goods[good % this.goods.length]!.product.id
}

/** undefined when not all of them are there. */
function without(all: readonly number[], some: readonly number[]): readonly number[] | undefined {
  // A copy, because each match is taken out once: 3, 3 without 3 leaves 3.
  const left = [...all]
  for (const one of some) {
    const at = left.indexOf(one)
    if (at < 0) return undefined
    left.splice(at, 1)
  }
  return left
}

/** Two of them: what happens to one shelf matters, not how many there are. */
const good = fc.nat(1)
const price = fc.constantFrom(560, 600, 92.5)

// The step names are the names of Manager's methods, and each list holds the generators of that
// method's arguments in order.
walk('corrections, prices and audits', {
  shop: randomGoods.filter(({ length }) => length > 0),
  begin: async (goods) => new Manager(onShelf(goods), await Handset.of(MANAGER)),
  steps: {
    correct: [good, fc.integer({ min: -9, max: 9 }).filter((change) => change !== 0), tries],
    price: [good, price, tries, fc.option(price, { nil: undefined })],
    sell: [good, fc.integer({ min: -9, max: 9 })],
    audit: [
      fc.array(fc.tuple(good, fc.nat(3)), { minLength: 1 }),
      fc.tuple(troubles, troubles, troubles),
      fc.boolean(),
    ],
    restart: [fc.boolean()],
    pass: [],
  },
  often: { correct: 3, price: 2 },
})

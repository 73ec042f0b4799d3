import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { PagedLoad } from '#core/async/PagedLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import type { StockPurchase, StockPurchaseStatus } from './StockPurchase.ts'
import {
  PURCHASES_AT_ONCE,
  type PurchaseQuery,
  type StockPurchaseListResponse,
  StockPurchaseService,
} from './StockPurchaseService.ts'

/** A draft keeps no more than its id. */
type ListedPurchase = Pick<StockPurchase, 'id'> & Partial<Pick<StockPurchase, 'purchaseNumber' | 'createdById'>>

/** How a change of a purchase has ended. A status: a colleague has decided otherwise meanwhile. */
export type PurchaseChange = Awaited<ReturnType<SureSave['save']>> | StockPurchaseStatus

const ENTERED = 'entered_purchases'
const MOST_KNOWN = 40
const MANY = 100

type ReadPage = (page: number) => Promise<StockPurchaseListResponse | undefined>

/** Purchases page after page, and how many the server has. */
export class PurchaseList {
  /** 0 until the first page is there. */
  total = 0
  readonly pages: PagedLoad<StockPurchase>
  /** Since the last page was read. */
  #dropped = 0

  constructor(app: App, read: ReadPage) {
    this.pages = new PagedLoad(
      app,
      async (next = 1) => {
        // What came after the dropped ones has moved up, to a page that was read before.
        const page = Math.max(1, next - Math.ceil(this.#dropped / PURCHASES_AT_ONCE))
        const answer = await read(page)
        if (!answer) return undefined
        this.#dropped = 0
        runInAction(() => {
          this.total = answer.total
        })
        return { items: answer.purchases, next: isLast(answer) ? undefined : page + 1 }
      },
      ({ id }) => id,
    )
    makeState(this, { pages: false })
  }

  load(): Promise<void> {
    return this.pages.load()
  }

  stop() {
    this.pages.stop()
  }

  /** The purchase belongs in this list no more, whatever the next load says. */
  drop(id: string) {
    this.pages.change((all) => all.filter((one) => one.id !== id))
    this.#dropped += 1
    this.total = Math.max(0, this.total - 1)
    // Others may wait on pages that nobody has asked for, also when the total, which colleagues change too, says none.
    if (this.pages.value?.length === 0) void this.load()
  }
}

/** What the shops have bought, and whether it counts as stock. */
export class StockPurchaseProvider extends InApp {
  readonly #service = this.app.get(StockPurchaseService)
  readonly #memory = this.app.get(OwnMemory)

  /** Of all shops unless one is given. */
  pendingApprovals = (shopId?: string): PurchaseList =>
    new PurchaseList(this.app, async (page) => usable(await this.#service.getPendingApprovals(page, shopId)))

  purchaseHistory = (query: PurchaseQuery): PurchaseList =>
    new PurchaseList(this.app, async (page) => usable(await this.#service.getPurchaseHistory(page, query)))

  /** The same to the last page; undefined when they can't all be had. */
  async allPurchases(query: PurchaseQuery): Promise<readonly StockPurchase[] | undefined> {
    const all: StockPurchase[] = []
    for (;;) {
      // On a slow line each further answer takes a second, and somebody waits to enter a bill.
      const found = usable(await this.#service.getPurchases(all.length, MANY, query))
      if (!found) return undefined
      all.push(...found.purchases)
      // Some servers give fewer at once than they were asked for, and don't say so.
      if (found.purchases.length === 0 || (isLast(found) && all.length >= found.total)) return all
    }
  }

  /**
   * By its id or its own number. Another entry that equals it, and is still in doubt, would be taken for saved. `entry`
   * itself is, also when the app has died before its draft was gone.
   */
  noteEntered(purchase: string, entry?: EntryId) {
    const others = this.#entered.filter(([one]) => one !== purchase)
    this.#memory.write(ENTERED, [...others, [purchase, entry]].slice(-MOST_KNOWN))
  }

  /** Whether it is known as which entry it has come. */
  isNoted = ({ id, purchaseNumber }: ListedPurchase): boolean =>
    this.#entered.some(([one]) => one === id || one === purchaseNumber)

  /** Whether it has come as another entry than this one. */
  isNotedForOther = ({ id, purchaseNumber }: ListedPurchase, entry: EntryId): boolean =>
    this.#entered.some(([one, other]) => other !== entry && (one === id || one === purchaseNumber))

  get #entered(): readonly (readonly unknown[])[] {
    const entered = this.#memory.read(ENTERED)
    return Array.isArray(entered) ? entered.filter(Array.isArray) : []
  }

  /** Its bottles go on the shelf, once, whoever has approved it. */
  approvePurchase(saving: SureSave, purchase: StockPurchase) {
    const send = (id: EntryId) => this.#service.approvePurchase(purchase.id, id)
    return this.app.get(StockTaazgi).after(this.#decide(saving, purchase, ['approved', 'received'], send))
  }

  rejectPurchase = (saving: SureSave, purchase: StockPurchase, reason: string) =>
    this.#decide(saving, purchase, ['rejected'], (id) => this.#service.rejectPurchase(purchase.id, reason, id))

  cancelPurchase = (saving: SureSave, purchase: StockPurchase) =>
    this.#decide(saving, purchase, ['cancelled'], (id) => this.#service.cancelPurchase(purchase.id, id))

  async #decide(
    saving: SureSave,
    purchase: StockPurchase,
    wanted: readonly StockPurchaseStatus[],
    send: Parameters<SureSave['save']>[0],
  ): Promise<PurchaseChange> {
    const end = await saving.save(send, async () => {
      const status = await this.#statusOf(purchase)
      return status && { isDone: wanted.includes(status) }
    })
    const status = end === 'refused' ? await this.#statusOf(purchase) : undefined
    return status && status !== 'pending' ? status : end
  }

  /** As the server has it now; undefined when that can't be said. */
  async #statusOf({
    id,
    shopId,
    createdAt,
    receiptDate = createdAt,
  }: StockPurchase): Promise<StockPurchaseStatus | undefined> {
    const waiting = usable(await this.#service.getPendingApprovals(1, shopId))
    if (!waiting) return undefined
    if (waiting.purchases.some((one) => one.id === id)) return 'pending'
    // It is listed under the day of its bill, and the server's days may begin elsewhere.
    const day = phoneToday(receiptDate)
    const listed = await this.allPurchases({ shopId, from: addDays(day, -1), to: addDays(day, 1) })
    return listed?.find((one) => one.id === id)?.status
  }
}

const usable = <T>({ success, data }: { success: boolean; data?: T }): T | undefined => (success ? data : undefined)

/** An empty page always is, whatever limit the server tells. */
const isLast = ({ purchases, limit }: StockPurchaseListResponse): boolean => purchases.length < Math.max(limit, 1)

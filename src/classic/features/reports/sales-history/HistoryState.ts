import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import type { PagedLoad } from '#core/async/PagedLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { type DayRange, type IsoDay, startOfDay } from '#core/time/businessDay.ts'
import { filteredRecords, type SaleFilter } from '#data/sales/periods/saleGroups.ts'
import { saleStatusCounts } from '#data/sales/sale-entry/saleEntryCalls.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { salesHistory } from '#data/sales/sales/salesHistory.ts'

type Sales = PagedLoad<DailySalesRecord>
type Counts = Load<NonNullable<Awaited<ReturnType<typeof saleStatusCounts>>['data']>>

const AFTER_LOAD_MS = 300
const BETWEEN_PAGES_MS = 500
const NEAR_END_PX = 200
/** Of a firm with more sheets than that, the first day has no sum before somebody asks for more. */
const MOST_PAGES = 5

/** Past sales under a filter. Another filter is another list, so that no late answer stands under a wrong one. */
export class HistoryState extends InApp {
  filter: SaleFilter = { status: 'pending', shopId: '' }
  list: Sales
  counts: Counts
  /** The last list that had an answer. */
  private known: Sales
  #offset = 0
  #lastMoreAt = 0

  constructor(app: App) {
    super(app)
    this.list = this.newList()
    this.known = this.list
    this.counts = this.newCounts()
    makeState<this, 'known'>(this, {
      filter: observableRef,
      list: observableRef,
      counts: observableRef,
      known: observableRef,
      isWhole: false,
    })
  }

  /** Loads, and again after each change of a sale. The answer ends it. */
  start(): () => void {
    void this.load()
    const stop = reaction(() => this.app.get(SalesTaazgi).revision, this.load)
    return () => {
      stop()
      this.list.stop()
      this.counts.stop()
    }
  }

  async load(): Promise<void> {
    await Promise.all([this.loadFirstDay(), this.counts.load()])
  }

  private async loadFirstDay(): Promise<void> {
    const { list } = this
    await list.load()
    for (let page = 1; page < MOST_PAGES; page++) {
      const first = this.value?.[0]
      if (list !== this.list || !list.hasMore || list.hasMoreFailed || !first || this.isWhole(first.recordDate)) return
      await list.loadMore()
    }
  }

  /** No further page has a sheet of that day: else its sum would be too low. */
  isWhole = (day: IsoDay): boolean => {
    const { value, hasMore } = this.source
    const last = value?.at(-1)
    // Pages go by when their sheets were sent, and none is sent before its day.
    return !hasMore || (last !== undefined && (last.createdAt ?? startOfDay(last.recordDate)) < startOfDay(day))
  }

  /** What is known of it. Only the answer to this very filter can say that there is nothing. */
  get value(): readonly DailySalesRecord[] | undefined {
    const found = filteredRecords(this.source.value ?? [], this.filter)
    return found.length > 0 || this.list.value ? found : undefined
  }
  get readAt(): Date | undefined {
    return this.source.readAt
  }
  get isLoading(): boolean {
    return this.list.isLoading
  }
  get hasFailed(): boolean {
    return this.list.hasFailed
  }

  /**
   * Until the server has counted them, those that are here. Undefined while nothing is known, as in a list of approved
   * sales or of some days: "0" would say that none waits.
   */
  get pendingCount(): number | undefined {
    const { status, days } = this.filter
    const mayHold = !days && (status === '' || status === 'pending')
    const listed = mayHold ? this.value?.filter((one) => one.status === 'pending').length : undefined
    return this.counts.value?.pendingSales ?? listed
  }

  showStatus(status: SaleFilter['status']) {
    this.show({ ...this.filter, status })
  }
  /** A day has all its sheets: whoever looks for one doesn't think of what was chosen before. */
  showDays(days: DayRange | undefined) {
    this.show({ ...this.filter, days, ...(days && { status: '' }) })
  }
  showAll() {
    this.show({ status: '', shopId: '' })
  }
  showShop(shopId: string) {
    if (shopId !== this.filter.shopId) this.show({ ...this.filter, shopId })
  }

  /** The next page: a quick second tap asks for none. */
  async loadMore(): Promise<void> {
    const now = this.app.platform.clock.now().getTime()
    if (now - this.#lastMoreAt < BETWEEN_PAGES_MS) return
    this.#lastMoreAt = now
    await this.list.loadMore()
  }

  /** Near its end the list goes on by itself, but not while a reload has just moved it. */
  scrolledTo(offset: number, end: number) {
    const isDown = offset > this.#offset
    this.#offset = offset
    const { readAt } = this.list
    const isCalm = readAt && this.app.platform.clock.now().getTime() - readAt.getTime() >= AFTER_LOAD_MS
    if (isDown && isCalm && offset >= end - NEAR_END_PX && !this.list.hasMoreFailed) void this.loadMore()
  }

  private get source(): Sales {
    return this.list.value ? this.list : this.known
  }

  private show(filter: SaleFilter) {
    const isSameShop = filter.shopId === this.filter.shopId
    this.known = this.source
    this.list.stop()
    this.filter = filter
    this.list = this.newList()
    if (!isSameShop) {
      this.counts.stop()
      this.counts = this.newCounts()
    }
    // The counts as well: above a newer list, older ones would be wrong.
    void this.load()
  }

  private newList(): Sales {
    const { status, shopId, days } = this.filter
    const window = { ...(days && { start_date: days.from, end_date: days.to }), ...(status && { status }) }
    return salesHistory(this.app, { shopId, window })
  }

  private newCounts(): Counts {
    const { shopId } = this.filter
    return new Load(this.app, () => saleStatusCounts(this.app.get(ApiClient), shopId))
  }
}

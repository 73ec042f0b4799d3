import { compareShallow, observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { momentOf, recentDays } from '#data/sales/periods/recentDays.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { SmartStockService, type StockState } from '#data/stock/stock-setup/SmartStockService.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import type { Platform } from '#platform/Platform.ts'

const AFTER_FAILURE_MS = 10_000

/** Why a sheet can't be shown. */
export type NoSheet = 'notFound' | 'noNetwork' | 'notLoaded'

type Surroundings = Pick<OpenGroup, 'messages' | 'dayTarget' | 'isCurrent'>

/** The shop's last days, its sheets and its stock, as they stand between the messages. */
export class DayWork extends InApp {
  days: readonly DinKaHisaab[] = []
  stock: StockState | undefined = undefined
  loading = false
  /** A sheet that somebody asked for, and that belongs to none of the days. */
  separate: DailySalesRecord | undefined = undefined
  readonly #group: Surroundings
  readonly #server = this.app.get(ApiClient)
  readonly #stocks = this.app.get(SmartStockService)
  readonly #changes = this.app.get(SalesTaazgi)
  readonly #session = this.app.session
  readonly #latest: LatestLoad
  readonly #phone: Platform
  #cancelRetry = () => {}
  readonly #loads = new RunOnceMore(() => this.loadNow())

  constructor(app: App, group: Surroundings) {
    super(app)
    this.#group = group
    this.#latest = new LatestLoad(app.session)
    this.#phone = app.platform
    makeState(this, { days: observableRef, stock: observableRef, separate: observableRef, start: false })
  }

  get shopId(): string | undefined {
    return this.#group.dayTarget?.shopId
  }

  /** Keeps all of it up to date until the answer is called. */
  start(): () => void {
    const { seq: oldest = 0 } = this.#group.messages.find(({ seq }) => seq > 0) ?? {}
    const endings = [
      () => this.#latest.drop(),
      () => this.#cancelRetry(),
      reaction(() => this.shopId, this.forget),
      reaction(
        // What people write changes no sheet, nor do notices that only come because somebody reads further up.
        () => [
          this.#changes.revision,
          this.shopId,
          ...this.#group.messages.filter(({ kind, seq }) => kind === 'system' && seq >= oldest),
        ],
        () => void this.load(),
        { equals: compareShallow },
      ),
    ]
    void this.load()
    return endAll(endings)
  }

  /** One load runs, and one more after it. */
  load(): Promise<void> {
    return this.#loads.ask()
  }

  recordWithId(id: string): DailySalesRecord | undefined {
    const known = [...this.days.flatMap(({ records }) => records), ...(this.separate ? [this.separate] : [])]
    return known.find((record) => record.id === id)
  }

  /** A sheet that is known already, and stands among the messages at once: on a slow line the days come much later. */
  keep(record: DailySalesRecord) {
    if (record.shopId === this.shopId && !this.recordWithId(record.id)) this.separate = record
  }

  /** Brings a sheet among the messages, fetched first if need be. Answers its piece's key and time, or why there is none. */
  async ask(id: string): Promise<{ readonly key: string; readonly at: Date } | NoSheet | undefined> {
    const { shopId } = this
    if (!id || !shopId) return undefined
    if (!this.recordWithId(id)) {
      const isSame = this.#session.sameAsNow()
      const { data, statusCode } = await dailySale(this.#server, id)
      if (this.shopId !== shopId || !isSame()) return undefined
      if (!data && statusCode === undefined) return 'noNetwork'
      if (!data && statusCode !== 403 && statusCode !== 404) return 'notLoaded'
      if (data?.shopId !== shopId) return 'notFound'
      runInAction(() => {
        this.separate = data
      })
    }
    const at = momentOf(this.recordWithId(id)!)
    return { key: `parcha-${id}`, at }
  }

  private async loadNow(): Promise<void> {
    const { shopId } = this
    const stillWanted = this.#latest.start()
    this.#cancelRetry()
    if (!shopId) return
    runInAction(() => {
      this.loading = true
    })
    const { separate } = this
    const [stock, days, again] = await Promise.all([
      this.#stocks.getSetupState(shopId),
      recentDays(this.#server, shopId),
      separate && dailySale(this.#server, separate.id),
    ])
    if (!stillWanted() || this.shopId !== shopId) return
    // Else the figures from before a correction would stay. When the line comes back, all of it is loaded anyway.
    const { clock, connectivity } = this.#phone
    const isOnline = connectivity.kind !== 'none'
    const isOld = !days || (again && !again.data && again.statusCode !== 404)
    if (isOld && isOnline) this.#cancelRetry = clock.after(AFTER_FAILURE_MS, () => void this.load())
    runInAction(() => {
      this.loading = false
      // What a failed load doesn't know stays as it was.
      if (stock.status) this.stock = stock
      if (days) this.days = days
      if (again?.data && this.separate === separate) this.separate = again.data
      if (this.days.some(({ records }) => records.some(({ id }) => id === this.separate?.id))) this.separate = undefined
    })
  }

  private forget() {
    this.days = []
    this.stock = undefined
    this.separate = undefined
  }
}

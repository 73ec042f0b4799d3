import { observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { UserManagementProvider } from '#data/people/team/UserManagementProvider.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'
import { CashLists } from '#unopened/money/cash/CashLists.ts'

/** A sale that was entered may raise it several times. */
const PAUSE_MS = 300

interface Wanted {
  /** All shops beside each other, in place of the selected one. */
  readonly allShops?: boolean
  /** The selected shop's sheets. */
  readonly sheets?: boolean
  readonly team?: boolean
}

/** What the homes of owners, managers and assistant managers show: always yesterday. */
export class RoleHomeState extends InApp {
  /** The first load has ended, whatever came of it. */
  hasLoaded = false
  sheets: Load<readonly DailySalesRecord[]> | undefined = undefined
  readonly #wanted: Wanted
  readonly #dashboard = this.app.get(DashboardProvider)
  readonly #shops = this.app.get(ShopSelectionProvider)
  readonly #taazgi = this.app.get(SalesTaazgi)
  /** How often sales had changed when the figures were loaded. */
  #revision: number
  /** Of which shop and day the sheets are. */
  #loaded: string | undefined

  constructor(app: App, wanted: Wanted = {}) {
    super(app)
    this.#wanted = wanted
    this.#revision = this.#taazgi.revision
    makeState(this, { sheets: observableRef, yesterday: false })
  }

  get yesterday(): IsoDay {
    return addDays(this.app.get(ServerClock).today, -1)
  }

  /** Nobody's figures stand under another shop's name, or those of thirty days under yesterday's. */
  get summary(): DashboardSummary | undefined {
    const { summary, filter, shopFilter } = this.#dashboard
    return filter === 'yesterday' && shopFilter === this.#scope ? summary : undefined
  }

  get isLoading(): boolean {
    return this.#dashboard.isLoading || this.#shops.isLoading || !this.hasLoaded
  }

  /** Nobody knows the figures, and nothing is under way. Somebody without a shop has none. */
  get hasFailed(): boolean {
    return !this.isLoading && !this.summary && Boolean(this.#shops.selectedShop || this.#shops.failure)
  }

  /** Loads once for each shop and day, for as long as the page is shown. The answer ends it. */
  follow(): () => void {
    return endAll([
      reaction(
        () => this.#shops.selectedShop?.id,
        (shopId) => {
          // Another page may have led the figures to other days.
          const { filter, shopFilter } = this.#dashboard
          const isOwn = filter === 'yesterday' && shopFilter === this.#scope
          if (!shopId || !isOwn || this.#loaded !== this.#keyOf(shopId)) void this.refresh()
        },
        { fireImmediately: true },
      ),
      // Also for a sale that was entered or approved while another tab was shown.
      reaction(
        () => this.#taazgi.revision,
        (revision) => {
          if (revision !== this.#revision) void this.refresh()
        },
        { delay: PAUSE_MS, fireImmediately: true },
      ),
    ])
  }

  /** Pulled down: also what other pages show of the same cash. */
  async pull(): Promise<void> {
    await Promise.all([this.refresh(), this.app.get(CashLists).refreshAll()])
  }

  async refresh(): Promise<void> {
    const { selectedShop, ensureLoaded, loadShops } = this.#shops
    if (!selectedShop) {
      await loadShops()
      // The shop that comes with them is followed. Without one nothing else is under way.
      if (!this.#shops.selectedShop) this.end()
      return
    }
    void ensureLoaded()
    const { id } = selectedShop
    this.#revision = this.#taazgi.revision
    if (this.#loaded !== this.#keyOf(id)) this.#begin(id)
    const { allShops, sheets, team } = this.#wanted
    await Promise.all([
      this.#dashboard.loadForShop(allShops ? undefined : id, 'yesterday'),
      sheets && this.sheets?.load(),
      team && this.app.get(UserManagementProvider).loadTeam(),
    ])
    this.end()
  }

  private end() {
    this.hasLoaded = true
  }

  get #scope() {
    return this.#wanted.allShops ? undefined : this.#shops.selectedShop?.id
  }

  #keyOf = (shopId: string) => `${shopId} ${this.yesterday}`

  #begin(shopId: string) {
    const day = this.yesterday
    this.#loaded = this.#keyOf(shopId)
    runInAction(() => {
      this.sheets = new Load(this.app, async () => (await salesOfDay(this.app.get(ApiClient), shopId, day))?.records)
    })
  }
}

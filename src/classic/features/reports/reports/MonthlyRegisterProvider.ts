import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { moveMonth } from '#core/time/months.ts'
import type { MonthlyRegisterReport } from '#data/stock/printed-registers/MonthlyRegister.ts'
import { MonthlyRegisterService } from '#data/stock/printed-registers/MonthlyRegisterService.ts'

/** Which shop and month an open register shows. Each month is a load of its own: a late answer belongs to nobody. */
export class MonthlyRegisterProvider extends InApp {
  shopId = ''
  /** "2026-03" */
  month: string
  /** Rupees in place of bottles. */
  showAmount = false
  register: Load<MonthlyRegisterReport>

  constructor(app: App) {
    super(app)
    this.month = this.#thisMonth()
    this.register = this.#loadOf('', this.month)
    makeState(this, { register: observableRef })
  }

  setShop(shopId: string) {
    if (shopId === this.shopId) return
    this.shopId = shopId
    this.fetch()
  }

  fetch() {
    this.register.stop()
    this.register = this.#loadOf(this.shopId, this.month)
    if (this.shopId) void this.register.load()
  }

  toggleView() {
    this.showAmount = !this.showAmount
  }

  shiftMonth(months: number) {
    if (months > 0 && !this.canGoToNextMonth()) return
    this.month = moveMonth(`${this.month}-01` as IsoDay, months).slice(0, 7)
    this.fetch()
  }

  /** Told by the month before the step, and by the clock: it isn't remembered. */
  canGoToNextMonth = (): boolean => this.month < this.#thisMonth()

  #thisMonth = () => this.app.get(ServerClock).today.slice(0, 7)

  #loadOf = (shopId: string, month: string) =>
    new Load(this.app, () => this.app.get(MonthlyRegisterService).getMonthlyRegister(month, shopId))
}

import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday } from '#core/time/businessDay.ts'
import type { FinanceMatrixDashboard } from '#data/money/finance-matrix/FinanceMatrixDashboard.ts'
import { FinanceMatrixService } from '#data/money/finance-matrix/FinanceMatrixService.ts'
import type { MatrixPeriod } from '#data/money/finance-matrix/MatrixPeriod.ts'

/** The chosen period and its figures. They outlive the page, and go with whoever has chosen it. */
export class FinanceMatrixState extends InApp {
  period: MatrixPeriod = 'today'
  dashboard: Load<FinanceMatrixDashboard>
  readonly #matrix = this.app.get(FinanceMatrixService)

  constructor(app: App) {
    super(app)
    this.dashboard = this.loadOf(this.period)
    makeState<this, 'loadOf'>(this, { dashboard: observableRef, loadOf: false })
    app.session.onChange(() => this.change('today'))
  }

  /** What was read today stays until the new figures come. Yesterday's "today" is another day. */
  open() {
    const { readAt } = this.dashboard
    const clock = this.app.get(ServerClock)
    if (readAt && businessToday(clock.at(readAt)) !== clock.today) this.change(this.period)
    void this.dashboard.load()
  }

  setPeriod(period: MatrixPeriod) {
    if (period === this.period) return
    this.change(period)
    void this.dashboard.load()
  }

  refresh = (): Promise<void> => this.dashboard.load()

  async dismissInsight(id: string): Promise<void> {
    const { success } = await this.#matrix.dismissInsight(id)
    if (success) await this.refresh()
  }

  private change(period: MatrixPeriod) {
    this.dashboard.stop()
    this.period = period
    this.dashboard = this.loadOf(period)
  }

  /** Never the phone's own copy: the address holds a word only, and last month would stand under "This Month". */
  private loadOf = (period: MatrixPeriod) => new Load(this.app, () => this.#matrix.getDashboard(period))
}

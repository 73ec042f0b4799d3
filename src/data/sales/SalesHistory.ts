/*
 * Keeps a growing, observable list of one shop's sales and fetches it page by page. Each load()
 * asks for nextPage; a good answer appends its records and moves both page counters, from which
 * hasMore follows. A failed answer leaves list and counters alone, so the next call repeats that
 * page. leave() empties the list and makes later loads return at once.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'
import { salesPage } from './dailySalesCalls.ts'

const PAGE = 20

interface Window {
  readonly shopId: string
  /** "start_date" and "end_date"; empty for all days. */
  readonly window: Readonly<Record<string, string>>
}

/** A shop's sales of some days, page after page. */
export class SalesHistory {
  records: readonly DailySalesRecord[] = []
  loading = false
  failed = false
  /** false once somebody else has signed in. */
  isCurrent = true
  private nextPage = 1
  private pageCount: number | undefined = undefined
  readonly #of: Window
  readonly #server: ApiClient
  readonly #latest: LatestLoad

  constructor(app: App, of: Window) {
    this.#of = of
    this.#server = app.get(ApiClient)
    this.#latest = new LatestLoad(app.session)
    makeAutoObservable(this, { records: observableRef }, { autoBind: true })
  }

  get hasMore(): boolean {
    return this.records.length > 0 && this.pageCount !== undefined && this.pageCount >= this.nextPage
  }

  /** The next page; after a failure the same one again. */
  async load(): Promise<void> {
    if (this.loading || !this.isCurrent) return
    const stillWanted = this.#latest.start()
    const page = this.nextPage
    this.loading = true
    this.failed = false
    const { shopId, window } = this.#of
    const { data } = await salesPage(this.#server, shopId, { page, size: PAGE, window })
    if (!stillWanted()) return
    runInAction(() => {
      this.loading = false
      this.failed = !data?.records
      if (!data?.records) return
      const count = data.records.length
      this.records = [...this.records, ...data.records]
      // Without a total, a full page promises one more: 20 records on page 1 give 2, while 19 give
      // 1, and hasMore ends there because nextPage is 2.
      this.pageCount = data.totalPages ?? page + (count >= PAGE ? 1 : 0)
      // An empty page ends the list whatever total came with it, since nextPage then lies past
      // pageCount.
      this.nextPage = count ? page + 1 : this.pageCount + 1
    })
  }

  leave() {
    this.#latest.drop()
    this.isCurrent = false
    this.records = []
  }
}

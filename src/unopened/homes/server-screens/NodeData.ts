import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { SDUIAPIBinding } from './ScreenDocument.ts'
import { SDUIDataFetcher } from './SDUIDataFetcher.ts'
import { SDUIMana } from './SDUIMana.ts'

/** What one node shows of one period. Another period is another one, and a failure takes nothing away. */
export class NodeData {
  value: JsonObject | undefined = undefined
  readAt: Date | undefined = undefined
  isLoading = false
  /** How the last load has failed. */
  failure: ApiResponse | undefined = undefined
  readonly #fetcher: SDUIDataFetcher
  readonly #latest: LatestLoad
  readonly #binding: SDUIAPIBinding | undefined
  readonly #dateFilter: string | undefined
  #isAsked = false

  constructor(app: App, binding: SDUIAPIBinding | undefined, dateFilter?: string) {
    this.#fetcher = app.get(SDUIDataFetcher)
    this.#latest = new LatestLoad(app.session)
    this.#binding = binding?.endpoint ? binding : undefined
    this.#dateFilter = dateFilter
    makeState(this, { value: observableRef, readAt: observableRef, failure: observableRef, isPost: false })
  }

  /** It comes, or would if it were shown. */
  get isWaiting(): boolean {
    return this.#binding !== undefined && this.value === undefined && this.failure === undefined
  }

  /** Something was answered: an amount that it lacks is 0. */
  get hasFigures(): boolean {
    return Object.keys(this.value ?? {}).length > 0
  }

  get hasFailed(): boolean {
    return this.failure !== undefined
  }

  get mana(): SDUIMana | undefined {
    const mana = this.failure && SDUIMana.fromResponse(this.failure)
    return mana?.kind === 'netNahiBinaNakal' && this.value ? mana.withCopy(this.readAt) : mana
  }

  get isPost(): boolean {
    return this.#binding?.method === 'POST'
  }

  /** The node is shown, maybe once more. */
  begin() {
    if (!this.isPost || !this.#isAsked) void this.load()
  }

  async load(): Promise<void> {
    if (!this.#binding) return
    const isWanted = this.#latest.start()
    const isNew = this.#isAsked
    this.#isAsked = true
    this.isLoading = true
    const { data, readAt, answer } = await this.#fetcher.fetch(this.#binding, { dateFilter: this.#dateFilter, isNew })
    if (!isWanted()) return
    runInAction(() => {
      this.isLoading = false
      this.failure = answer
      if (!data) return
      this.value = data
      this.readAt = readAt
    })
  }

  /** What was posted isn't posted again for being shown again, so its answer is still wanted. */
  stop() {
    if (this.isPost) return
    this.#latest.drop()
    this.isLoading = false
  }
}

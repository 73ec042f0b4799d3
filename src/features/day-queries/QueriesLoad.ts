import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'

/** The last that could be had of something: a load that fails takes nothing away. */
export class QueriesLoad<T> {
  value: T | undefined = undefined
  isLoading = false
  hasFailed = false
  readonly #read: () => Promise<T | undefined>
  readonly #latest: LatestLoad

  constructor(app: App, read: () => Promise<T | undefined>) {
    this.#read = read
    this.#latest = new LatestLoad(app.session)
    makeAutoObservable(this, { value: observableRef }, { autoBind: true })
  }

  async load(): Promise<void> {
    const stillCurrent = this.#latest.start()
    this.isLoading = true
    this.hasFailed = false
    const value = await this.#read()
    if (!stillCurrent()) return
    runInAction(() => {
      this.isLoading = false
      this.hasFailed = value === undefined
      this.value = value ?? this.value
    })
  }

  /** Known from elsewhere; whatever is under way is older. */
  take(value: T) {
    this.#latest.drop()
    this.isLoading = false
    this.value = value
  }
}

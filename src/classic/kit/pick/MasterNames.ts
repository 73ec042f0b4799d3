/*
 * Searches the catalogue for a name as it is typed and keeps the latest answer in `found`. `type`
 * waits for a pause and then calls `look`, which skips a text already asked for; `ask` sends the
 * request and drops its answer if a newer one has started. `asked` ties these together: `look`
 * compares with it, `retry` repeats it and `take` sets it without a request.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { type Debounced, debounce } from '#core/async/debounce.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { type MasterBrand, searchMasterBrands } from '#data/stock/brands/searchMasterBrands.ts'

interface MasterNamesFilter {
  readonly size?: string | undefined
  readonly categoryId?: string | undefined
}

/**
 * A symbol can't equal any typed text, so someone who types "popular" still gets a search.
 */
const POPULAR = Symbol('popular')
const PAUSE_MS = 180

/** What the catalogue has for a name that is being typed; for none yet, the popular brands. Other filters, another one. */
export class MasterNames extends InApp {
  isLoading = false
  hasFailed = false
  found: readonly MasterBrand[] = []
  /** Whether `found` are the popular ones. */
  isPopular = true
  asked: string | typeof POPULAR | undefined = undefined
  readonly #filter: MasterNamesFilter
  readonly #latest: LatestLoad
  readonly #askSoon: Debounced<[text: string]>

  constructor(app: App, filter: MasterNamesFilter) {
    super(app)
    this.#filter = filter
    this.#latest = new LatestLoad(app.session)
    this.#askSoon = debounce(PAUSE_MS, (text) => this.look(text), app.platform.clock)
    // `found` is replaced whole and never changed in place, so watching the reference is enough.
    makeState(this, { found: observableRef })
  }

  get asksPopular(): boolean {
    return this.asked === POPULAR
  }

  type(typed: string) {
    const text = typed.trim()
    // Cancelled first, or an earlier text could still be looked up after the field was emptied. An
    // empty field doesn't wait for the pause.
    this.#askSoon.cancel()
    if (text) this.#askSoon(text)
    else this.look('')
  }

  /** The same text isn't asked twice. */
  look(typed: string) {
    const asked = typed.trim() || POPULAR
    // With "rum" asked, "rum " is trimmed to the same text and sends nothing. The popular ones are
    // the exception: they are asked for again when none are there and none are on their way.
    if (asked !== this.asked || (asked === POPULAR && this.found.length === 0 && !this.isLoading)) void this.ask(asked)
  }

  retry() {
    if (this.asked !== undefined) void this.ask(this.asked)
  }

  /** The name that was chosen needs no search. */
  take(name: string) {
    this.stop()
    // Remembered as asked, so that a later `look` with the chosen name, as on a new focus, sends
    // no request.
    this.asked = name
  }

  stop() {
    this.#askSoon.cancel()
    this.#latest.drop()
    // A dropped request returns early from `ask` and won't clear this itself.
    this.isLoading = false
  }

  private async ask(asked: string | typeof POPULAR) {
    const isWanted = this.#latest.start()
    this.asked = asked
    // `found` stays as it is until the answer comes, so the older rows can be shown meanwhile.
    this.isLoading = true
    this.hasFailed = false
    const isPopular = asked === POPULAR
    const query = { ...this.#filter, limit: isPopular ? 15 : 12 }
    const { success, data } = await searchMasterBrands(this.app, isPopular ? '' : asked, query)
    // Whatever overtook or dropped this request owns the state now, `isLoading` included.
    if (!isWanted()) return
    // After an `await` the code is outside the action that began it, so the changes need one of
    // their own, and observers see all four together.
    runInAction(() => {
      this.isLoading = false
      this.isPopular = isPopular
      this.hasFailed = !success
      this.found = (success && data) || []
    })
  }
}

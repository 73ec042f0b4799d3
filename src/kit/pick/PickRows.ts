import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { type Debounced, debounce } from '#core/async/debounce.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { makeState } from '#core/makeState.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'

/** undefined, like a throw, says that it failed; the answer of a call also says why. */
type Loaded<T> = Promise<readonly T[] | ApiResponse | undefined>

export interface PickSource<T> {
  /** All rows, or who fetches them. */
  readonly items?: readonly T[]
  readonly load?: () => Loaded<T>
  /** Narrows the rows that are there. The text comes as it was typed. */
  readonly filter?: (items: readonly T[], query: string) => readonly T[]
  /** Asks for the rows of a text. Without `items` and `load` it is asked for the empty text, too. */
  readonly search?: (query: string) => Loaded<T>
  /** How long the typing pauses before `search` is asked. */
  readonly debounce?: number
}

/** The rows of a picker, as its search field narrows them. */
export class PickRows<T> {
  query = ''
  isLoading = false
  hasFailed = false
  failure: ApiResponse | undefined = undefined
  private all: readonly T[]
  private found: readonly T[] | undefined = undefined
  readonly #source: PickSource<T>
  readonly #latest: LatestLoad
  readonly #askSoon: Debounced<[]>

  constructor(app: App, source: PickSource<T>) {
    this.#source = source
    this.all = source.items ?? []
    this.#latest = new LatestLoad(app.session)
    this.#askSoon = debounce(source.debounce ?? 0, () => void this.load(), app.platform.clock)
    makeState<this, 'all' | 'found'>(this, { all: observableRef, found: observableRef, failure: observableRef })
  }

  /** Until other rows have come, those of an older text stay. */
  get value(): readonly T[] | undefined {
    const rows = this.#source.filter?.(this.all, this.query) ?? this.found ?? this.all
    return this.hasFailed || (this.isLoading && rows.length === 0) ? undefined : rows
  }

  start() {
    if (!this.#source.items) void this.load()
  }

  stop() {
    this.#latest.drop()
    this.#askSoon.cancel()
    this.isLoading = false
  }

  /** For a text that stands in the field already. What was asked before isn't asked again. */
  look(query: string) {
    const isSame = query.trim() === this.query.trim()
    if (isSame && (query.trim() || this.isLoading || this.value?.length)) return
    this.query = query
    void this.load()
  }

  /** The text of a row that was chosen needs no search. */
  take(query: string) {
    this.stop()
    this.query = query
  }

  type(query: string) {
    // A keyboard adds a blank to each word that it proposes.
    const isSame = query.trim() === this.query.trim()
    this.query = query
    if (!this.#source.search || isSame) return
    // What is under way answers an older text.
    this.#latest.drop()
    this.#askSoon.cancel()
    const isWhole = query === '' && (this.#source.items || this.#source.load)
    if (isWhole) this.found = undefined
    this.isLoading = !isWhole
    this.hasFailed = false
    if (!isWhole) this.#askSoon()
  }

  async load() {
    const { load, search } = this.#source
    const isWhole = !search || (this.query === '' && load)
    const isWanted = this.#latest.start()
    this.isLoading = true
    this.hasFailed = false
    const answer = await (isWhole ? load?.() : search(this.query))?.catch(() => undefined)
    if (!isWanted()) return
    const rows = answer instanceof ApiResponse ? undefined : answer
    runInAction(() => {
      this.failure = answer instanceof ApiResponse ? answer : undefined
      this.isLoading = false
      this.hasFailed = !rows
      if (isWhole) this.all = rows ?? this.all
      else this.found = rows ?? []
    })
  }
}

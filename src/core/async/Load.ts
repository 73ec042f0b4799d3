import { observableRef, runInAction } from 'mobx'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { makeState } from '../makeState.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { KeptReading } from '../server/KeptReading.ts'
import { LatestLoad } from './LatestLoad.ts'

interface State<T> {
  readonly generation: number
  readonly value?: T | undefined
  readonly readAt?: Date | undefined
  readonly isLoading: boolean
  readonly hasFailed: boolean
  readonly failure?: ApiResponse | undefined
}

/** What is read, or the server's whole answer to a call. */
type Answer<T> = T | ApiResponse<T | undefined> | undefined

/** On a bad line the phone's own copy is shown after this time, until the answer comes. */
const SLOW_MS = 5000

/**
 * The last that could be had of something: a load that fails takes nothing away, and the newest one wins. Another shop
 * or period is another `Load`, so that no figure stands under a wrong name; another person finds it empty.
 *
 * What is asked through `kept` is there again after a restart without a network:
 * `new Load(app, (kept) => kept.get(CashClient).getRequests('sent'))`
 */
export class Load<T> extends InApp {
  private state: State<T>
  readonly #read: (kept: KeptReading) => Promise<Answer<T>>
  readonly #latest: LatestLoad

  /** `read` answers undefined, or throws, when it can't be had. */
  constructor(app: App, read: (kept: KeptReading) => Promise<Answer<T>>) {
    super(app)
    this.#read = read
    this.#latest = new LatestLoad(app.session)
    this.state = nothing(app.session.generation)
    makeState<this, 'state'>(this, { state: observableRef })
  }

  get value(): T | undefined {
    return this.now.value
  }

  /** When the value was true. */
  get readAt(): Date | undefined {
    return this.now.readAt
  }

  get isLoading(): boolean {
    return this.now.isLoading
  }

  /** The last load has failed, or takes long. An older value may be there all the same. */
  get hasFailed(): boolean {
    return this.now.hasFailed
  }

  /** Why the last load has failed; missing when nobody knows. `failureText` and `<LoadView saysWhy>` say it. */
  get failure(): ApiResponse | undefined {
    return this.now.failure
  }

  /** The value unless it is an old one: for whatever decides about money, such as what a `SureSave` knows. */
  get fresh(): T | undefined {
    return this.hasFailed ? undefined : this.value
  }

  async load(): Promise<void> {
    const isWanted = this.#latest.start()
    this.state = { ...this.now, isLoading: true }
    const reading = new KeptReading(this.app, 'server')
    const answer = this.read(reading)
    const cancel = reading.isUsed && this.app.platform.clock.after(SLOW_MS, () => this.showKept(isWanted))
    const { value, failure } = await answer
    if (cancel) cancel()
    if (value === undefined && reading.isUsed) await this.showKept(isWanted)
    if (!isWanted()) return
    runInAction(() => {
      if (value === undefined) this.state = { ...this.now, isLoading: false, hasFailed: true, failure }
      else this.take(value)
    })
    if (value !== undefined) reading.keep()
  }

  /** Known from elsewhere, such as the answer to a change or the phone's own copy. Whatever is under way is older. */
  take(value: T, readAt = this.app.platform.clock.now()) {
    this.#latest.drop()
    this.state = { generation: this.now.generation, value, readAt, isLoading: false, hasFailed: false }
  }

  /** A part of it is known to be another one. What is under way still takes its place. */
  change(change: (value: T) => T) {
    const { value } = this.now
    if (value !== undefined) this.state = { ...this.now, value: change(value) }
  }

  /** Nobody waits any more for what is under way. What is there stays, and stays old if it is. */
  stop() {
    this.#latest.drop()
    this.state = { ...this.now, isLoading: false }
  }

  private get now(): State<T> {
    const { generation } = this.app.session
    return this.state.generation === generation ? this.state : nothing(generation)
  }

  /** Only where there is nothing: what this page has seen is newer. */
  private async showKept(isWanted: () => boolean): Promise<void> {
    if (!isWanted() || this.now.value !== undefined) return
    const reading = new KeptReading(this.app, 'phone')
    const { value } = await this.read(reading)
    if (value === undefined || !reading.readAt || !isWanted() || this.now.value !== undefined) return
    runInAction(() => {
      this.state = { ...this.now, value, readAt: reading.readAt, hasFailed: true }
    })
  }

  private async read(kept: KeptReading): Promise<Pick<State<T>, 'value' | 'failure'>> {
    try {
      const answer = await this.#read(kept)
      if (!(answer instanceof ApiResponse)) return { value: answer }
      // A refusal may bring data too: what it conflicts with.
      return answer.success ? { value: answer.data } : { failure: answer }
    } catch (error) {
      AppLogger.error('Something could not be loaded', error)
      return {}
    }
  }
}

/** How old a sum of them is: as old as its oldest part that could not be had anew. undefined: all are of now. */
export function oldestOf(loads: Iterable<Pick<Load<unknown>, 'hasFailed' | 'readAt'>>): Date | undefined {
  const old = [...loads].flatMap(({ hasFailed, readAt }) => (hasFailed && readAt) || [])
  return old.toSorted((a, b) => a.getTime() - b.getTime())[0]
}

const nothing = (generation: number) => ({ generation, isLoading: false, hasFailed: false })

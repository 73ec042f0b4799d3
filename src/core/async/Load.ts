import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '../App.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { LatestLoad } from './LatestLoad.ts'

interface State<T> {
  readonly generation: number
  readonly value?: T | undefined
  readonly readAt?: Date | undefined
  readonly isLoading: boolean
  readonly hasFailed: boolean
}

/**
 * The last that could be had of something: a load that fails takes nothing away, and the newest one wins. Another shop
 * or period is another `Load`, so that no figure stands under a wrong name; another person finds it empty.
 */
export class Load<T> {
  private state: State<T>
  readonly #app: Pick<App, 'session' | 'platform'>
  readonly #read: () => Promise<T | undefined>
  readonly #latest: LatestLoad

  /** `read` answers undefined, or throws, when it can't be had. */
  constructor(app: Pick<App, 'session' | 'platform'>, read: () => Promise<T | undefined>) {
    this.#app = app
    this.#read = read
    this.#latest = new LatestLoad(app.session)
    this.state = nothing(app.session.generation)
    makeAutoObservable<this, 'state'>(this, { state: observableRef }, { autoBind: true })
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

  /** The last load that ended has failed. An older value may be there all the same. */
  get hasFailed(): boolean {
    return this.now.hasFailed
  }

  async load(): Promise<void> {
    const isWanted = this.#latest.start()
    this.state = { ...this.now, isLoading: true }
    const value = await this.read()
    if (!isWanted()) return
    runInAction(() => {
      if (value === undefined) this.state = { ...this.now, isLoading: false, hasFailed: true }
      else this.take(value)
    })
  }

  /** Known from elsewhere, such as the answer to a change or the phone's own copy. Whatever is under way is older. */
  take(value: T, readAt = this.#app.platform.clock.now()) {
    this.#latest.drop()
    this.state = { generation: this.now.generation, value, readAt, isLoading: false, hasFailed: false }
  }

  /** A part of it is known to be another one. What is under way still takes its place. */
  change(change: (value: T) => T) {
    const { value } = this.now
    if (value !== undefined) this.state = { ...this.now, value: change(value) }
  }

  /** Nobody waits any more for what is under way. What is there stays. */
  stop() {
    this.#latest.drop()
    this.state = { ...this.now, isLoading: false, hasFailed: false }
  }

  private get now(): State<T> {
    const { generation } = this.#app.session
    return this.state.generation === generation ? this.state : nothing(generation)
  }

  private async read(): Promise<T | undefined> {
    try {
      return await this.#read()
    } catch (error) {
      AppLogger.error('Something could not be loaded', error)
      return undefined
    }
  }
}

const nothing = (generation: number) => ({ generation, isLoading: false, hasFailed: false })

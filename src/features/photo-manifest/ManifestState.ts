/*
 * Loads photo papers of one group in parts and holds the part on show, its number and the loading
 * or error state for a screen to observe. start listens for session changes and runs the first
 * load; next, restart and refresh set the query and then go through the same load. A window end
 * that isn't known is first asked from the service. The function start returns has to be called on
 * leaving, as it ends the listening and drops the running load.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type PhotoManifestQuery, PhotoManifestService, type PhotoManifestView } from '#data/chat/photoManifest.ts'
import type { ManifestInput } from './screens.ts'

/** So many messages back from the newest, in parts of so many. */
const WINDOW = 1000
const PART = 50

/** Papers of one window of messages, part by part. Only a refresh moves the window to what has come since. */
export class ManifestState {
  date: IsoDay | '' = ''
  view: PhotoManifestView | undefined = undefined
  part = 1
  isLoading = true
  /** false for good once the session has changed. */
  isEnabled = true
  /** Of the last request that failed; 0: no answer. */
  errorStatus: number | undefined = undefined
  /**
   * Last message of the window; undefined makes load ask for it.
   */
  #through: number | undefined
  /**
   * Kept when a request fails, so calling load again repeats the same part.
   */
  #query: PhotoManifestQuery | undefined
  readonly #groupId: string
  readonly #service: PhotoManifestService
  readonly #session: AuthService
  readonly #latest: LatestLoad

  constructor(app: App, { groupId, throughSeq }: ManifestInput) {
    this.#groupId = groupId
    this.#through = throughSeq >= 1 ? throughSeq : undefined
    this.#service = app.get(PhotoManifestService)
    this.#session = app.session
    this.#latest = new LatestLoad(app.session)
    // autoBind lets endForGood be handed to onChange without losing this. A view is replaced
    // whole, so its inside isn't observed.
    makeAutoObservable(this, { view: observableRef }, { autoBind: true })
  }

  get hasNext(): boolean {
    return Boolean(this.view?.hasMore || this.view?.unknownHasMore)
  }

  start(): () => void {
    const forget = this.#session.onChange(this.endForGood)
    void this.load()
    return () => {
      forget()
      this.#latest.drop()
    }
  }

  async load(): Promise<void> {
    if (!this.isEnabled) return
    const isWanted = this.#latest.start()
    this.isLoading = true
    this.errorStatus = undefined
    this.view = undefined
    const { date } = this
    // The probe asks for one entry just to learn throughSeq; its papers aren't shown.
    if (!this.#query && this.#through === undefined) {
      const probe = { date, afterSeq: 0, unknownAfterSeq: 0, throughSeq: 0, limit: 1 }
      const { value, status } = await this.#service.fetch(this.#groupId, probe)
      if (!isWanted()) return
      if (!value) return this.fail(status)
      this.#through = value.throughSeq
    }
    this.#query ??= this.firstPart(this.#through ?? 0)
    const { value, status } = await this.#service.fetch(this.#groupId, this.#query)
    // A load overtaken while waiting leaves all state to the newer one.
    if (!isWanted()) return
    if (!value) return this.fail(status)
    runInAction(() => {
      this.isLoading = false
      this.view = value
      this.#through = value.throughSeq
    })
  }

  async next(): Promise<void> {
    const { view } = this
    // Without the isLoading check a second tap would count part up twice.
    if (this.isLoading || !view || !this.hasNext) return
    this.#query = {
      date: this.date,
      afterSeq: view.nextAfterSeq,
      unknownAfterSeq: view.unknownNextAfterSeq,
      throughSeq: view.throughSeq,
      limit: PART,
    }
    this.part += 1
    await this.load()
  }

  /** The first part again, of the same window. */
  async restart(date: IsoDay | '' = this.date): Promise<void> {
    this.date = date
    this.#query = undefined
    this.part = 1
    await this.load()
  }

  async refresh(): Promise<void> {
    this.#through = undefined
    await this.restart()
  }

  private firstPart(through: number): PhotoManifestQuery {
    // With through 2500 the window starts after 1500; with 400 it starts at 0. A chosen day sets
    // afterSeq to 0, but unknownAfterSeq stays at 1500.
    const first = Math.max(0, through - WINDOW)
    // Papers of a chosen day may have been sent long before.
    return {
      date: this.date,
      afterSeq: this.date ? 0 : first,
      unknownAfterSeq: first,
      throughSeq: through,
      limit: PART,
    }
  }

  private fail(status: number) {
    this.isLoading = false
    this.errorStatus = status
  }

  /**
   * Nothing sets isEnabled back to true, so every later load returns at once.
   */
  private endForGood() {
    this.#latest.drop()
    this.isEnabled = false
    this.view = undefined
    this.isLoading = false
    this.errorStatus = 401
  }
}

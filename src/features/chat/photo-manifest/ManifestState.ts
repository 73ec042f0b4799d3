import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import {
  type PhotoManifestQuery,
  PhotoManifestService,
  type PhotoManifestView,
} from '#data/chat/photo-manifest/photoManifest.ts'
import type { ManifestInput } from './screens.ts'

/** So many messages back from the newest, in parts of so many. */
const WINDOW = 1000
const PART = 50

/** Papers of one window of messages, part by part. Only a refresh moves the window to what has come since. */
export class ManifestState extends InApp {
  date: IsoDay | '' = ''
  part = 1
  /** How often something else was asked for. */
  shows = 0
  /** Each part has its own: nothing of another one stands under its number. */
  private shown: Load<PhotoManifestView>
  /** Of the last request that failed; 0: no answer. */
  private status = 0
  /** The window's end, once it is known. */
  #through: number | undefined
  readonly #groupId: string
  readonly #isSameSession: () => boolean

  constructor(app: App, { groupId, throughSeq }: ManifestInput) {
    super(app)
    this.#groupId = groupId
    this.#through = throughSeq >= 1 ? throughSeq : undefined
    this.#isSameSession = app.session.sameAsNow()
    this.shown = new Load(app, () => this.#read())
    makeState<this, 'shown'>(this, { shown: observableRef })
  }

  get view(): PhotoManifestView | undefined {
    return this.shown.value
  }

  get isLoading(): boolean {
    return this.shown.isLoading
  }

  /** false for good once the session has changed. */
  get isEnabled(): boolean {
    return this.#isSameSession()
  }

  get errorStatus(): number | undefined {
    if (!this.isEnabled) return 401
    return this.shown.hasFailed && !this.isLoading ? this.status : undefined
  }

  get hasNext(): boolean {
    return Boolean(this.view?.hasMore || this.view?.unknownHasMore)
  }

  start(): () => void {
    void this.load()
    return () => this.shown.stop()
  }

  async load(): Promise<void> {
    if (this.isEnabled) await this.shown.load()
  }

  async next(): Promise<void> {
    const { view, date } = this
    if (this.isLoading || !view || !this.hasNext) return
    this.part += 1
    await this.show({
      date,
      afterSeq: view.nextAfterSeq,
      unknownAfterSeq: view.unknownNextAfterSeq,
      throughSeq: view.throughSeq,
      limit: PART,
    })
  }

  /** The first part again, of the same window. */
  async restart(date: IsoDay | '' = this.date): Promise<void> {
    this.date = date
    this.part = 1
    await this.show()
  }

  async refresh(): Promise<void> {
    this.#through = undefined
    await this.restart()
  }

  private show(query?: PhotoManifestQuery): Promise<void> {
    this.shown.stop()
    this.shows += 1
    this.shown = new Load(this.app, () => this.#read(query))
    return this.load()
  }

  async #read(query?: PhotoManifestQuery): Promise<PhotoManifestView | undefined> {
    const { date } = this
    const probe = { date, afterSeq: 0, unknownAfterSeq: 0, throughSeq: 0, limit: 1 }
    this.#through ??= (await this.#fetch(probe))?.throughSeq
    return this.#through === undefined ? undefined : this.#fetch(query ?? firstPart(date, this.#through))
  }

  async #fetch(query: PhotoManifestQuery): Promise<PhotoManifestView | undefined> {
    const { value, status } = await this.app.get(PhotoManifestService).fetch(this.#groupId, query)
    runInAction(() => {
      this.status = status
    })
    return value
  }
}

function firstPart(date: IsoDay | '', through: number): PhotoManifestQuery {
  const first = Math.max(0, through - WINDOW)
  // Papers of a chosen day may have been sent long before.
  return { date, afterSeq: date ? 0 : first, unknownAfterSeq: first, throughSeq: through, limit: PART }
}

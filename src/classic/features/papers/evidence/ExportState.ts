/*
 * Looks up how each day of a range stands, and has the server make a pack of that range. `load`
 * fetches the days in batches, while `start` asks for the pack and then leaves `follow` polling
 * until it is ready or has failed. Both write to observable fields that the screen reads. Checks
 * and polls have separate `LatestLoad` guards, so starting one doesn't end the other, and `stop`
 * drops both.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action } from '#core/async/Action.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { EvidenceHttpApi } from '#data/papers/evidence/EvidenceHttpApi.ts'
import type { ExportJob } from '#data/papers/evidence/evidenceRecords.ts'
import { type DayResult, dayResult, daysIn, jaanchSaar, MOST_DAYS } from './dayCheck.ts'
import { exportTrouble } from './exportTrouble.ts'

/**
 * Days asked for together. 31 days go out as seven batches of four and one of three.
 */
const AT_ONCE = 4
const POLL_MS = 3000
/** Whether it has done anything isn't known then. */
const UNANSWERED: readonly string[] = ['offline', 'serverUnavailable']

interface PackOf {
  readonly shopId: string
  readonly from: IsoDay
  readonly to: IsoDay
}

/** One pack, and the look at its days. Other days are another object: no answer comes back below dates that it isn't of. */
export class ExportState extends InApp {
  readonly days: readonly IsoDay[]
  job: ExportJob | undefined = undefined
  error = ''
  isChecking = false
  results: readonly DayResult[] = []
  readonly starting: Action
  readonly #of: PackOf
  readonly #api = this.app.get(EvidenceHttpApi)
  readonly #checks: LatestLoad
  readonly #polls: LatestLoad
  /** Kept until there is an answer: another tap after a lost one asks for the same pack. */
  #key: string | undefined

  constructor(app: App, of: PackOf) {
    super(app)
    this.#of = of
    this.#checks = new LatestLoad(app.session)
    this.#polls = new LatestLoad(app.session)
    this.starting = new Action(app)
    this.days = daysIn(of.from, of.to)
    makeState(this, { days: false, starting: false, job: observableRef, results: observableRef })
  }

  get isTooLong(): boolean {
    return this.days.length > MOST_DAYS
  }

  get saar() {
    return jaanchSaar(this.results)
  }

  /** Looks at the days anew, a few at a time. */
  async load(): Promise<void> {
    const isWanted = this.#checks.start()
    this.results = []
    this.isChecking = this.days.length > 0 && !this.isTooLong
    for (let at = 0; this.isChecking && at < this.days.length; at += AT_ONCE) {
      const batch = await Promise.all(this.days.slice(at, at + AT_ONCE).map((day) => this.look(day)))
      // `isChecking` is left alone here, as a newer `load` may have set it for itself.
      if (!isWanted()) return
      runInAction(() => {
        // A new array, not a push: `observableRef` reports a replaced value, not a change inside
        // it.
        this.results = [...this.results, ...batch]
      })
    }
    runInAction(() => {
      this.isChecking = false
    })
  }

  start(): Promise<unknown> {
    return this.starting.run(async () => {
      const isWanted = this.#polls.start()
      this.#key ??= crypto.randomUUID()
      const { shopId, from, to } = this.#of
      runInAction(() => {
        this.error = ''
      })
      const result = await this.#api.startExport(shopId, from, to, { key: this.#key }).catch(() => undefined)
      // Settled before the `isWanted` test, so that an answer nobody waits for still frees the
      // key. A call that threw leaves `result` undefined and keeps the key, as the two unanswered
      // codes do.
      if (result && (result.ok || !UNANSWERED.includes(result.error.code))) this.#key = undefined
      if (!isWanted()) return false
      runInAction(() => {
        // A refused start clears the old job, which brings the button back.
        this.job = result?.ok ? result.value : undefined
        this.error = exportTrouble(this.app, result, 'start')
      })
      // Not awaited: `starting` would otherwise stay busy until the pack is done.
      if (this.job) void this.follow(this.job.exportId, isWanted)
      return true
    })
  }

  stop() {
    this.#checks.drop()
    this.#polls.drop()
  }

  private async look(day: IsoDay): Promise<DayResult> {
    return dayResult(day, await this.#api.getDayBundle(this.#of.shopId, day).catch(() => undefined))
  }

  /** Whatever else the server calls it, only these two are an end. */
  private async follow(id: string, isWanted: () => boolean): Promise<void> {
    while (!['ready', 'failed'].includes(this.job?.status ?? '')) {
      await this.app.platform.clock.wait(POLL_MS)
      // Asked twice a round: here to spare a needless request, and below so that a late answer
      // can't overwrite a newer job. A failed poll keeps the last job, and the loop goes on.
      if (!isWanted()) return
      const result = await this.#api.getExport(id).catch(() => undefined)
      if (!isWanted()) return
      runInAction(() => {
        if (result?.ok) this.job = result.value
        this.error = exportTrouble(this.app, result)
      })
    }
  }
}

import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { openQuestions, type Sawaal, type SawaalDinPoora } from '#data/day-queries/SawaalDinPoora.ts'
import { isHua, type SawaalSeva } from '#data/day-queries/SawaalSeva.ts'
import type { BandInput } from './screens.ts'

const SHORTEST_REASON = 3

/** A day on its way to being closed or reopened. */
export class BandState {
  day: SawaalDinPoora
  reason = ''
  busy = false
  readonly #seva: SawaalSeva
  readonly #latest: LatestLoad

  constructor(app: App, { seva, day }: BandInput) {
    this.day = day
    this.#seva = seva
    this.#latest = new LatestLoad(app.session)
    makeAutoObservable(this, { day: observableRef }, { autoBind: true })
  }

  get answered(): readonly Sawaal[] {
    return this.day.questions.filter(({ answer }) => answer)
  }

  /** The first option is always the value as it was read. */
  get changed(): readonly Sawaal[] {
    return this.answered.filter(({ answer }) => answer?.choice !== 0)
  }

  /** How many each has answered, the first to answer first. */
  get answerers(): ReadonlyMap<string, number> {
    const counts = new Map<string, number>()
    for (const { answer } of this.answered) counts.set(answer!.by, (counts.get(answer!.by) ?? 0) + 1)
    return counts
  }

  get open(): number {
    return openQuestions(this.day).length
  }

  get isBlocked(): boolean {
    return !this.day.close && this.open > 0 && !this.day.isOwner
  }

  get needsReason(): boolean {
    return !this.isBlocked && (this.day.close !== undefined || this.open > 0)
  }

  get canAct(): boolean {
    const { canClose, canReopen, close } = this.day
    const isExplained = !this.needsReason || this.reason.trim().length >= SHORTEST_REASON
    return !this.busy && !this.isBlocked && (close ? canReopen : canClose) && isExplained
  }

  write(reason: string) {
    this.reason = reason
  }

  /** Answers the day once it is as asked, else why it isn't. Nothing: nobody waits for it any more. */
  async act(): Promise<{ done: SawaalDinPoora } | { code: string } | undefined> {
    if (!this.canAct) return undefined
    const stillCurrent = this.#latest.start()
    const { shopId, date, close } = this.day
    const reason = this.reason.trim()
    this.busy = true
    const result = close
      ? await this.#seva.phirKholo(shopId, date, reason)
      : await this.#seva.bandKaro(shopId, date, this.open > 0 ? reason : '')
    const day = isHua(result) ? result.day : await this.#seva.dinLao(shopId, date)
    if (!stillCurrent()) return undefined
    runInAction(() => {
      this.busy = false
      this.day = day ?? this.day
    })
    if (isHua(result)) return { done: result.day }
    // Only the answer was lost, or somebody else was faster. To stay here would offer to undo it, at the same place.
    const isAsAsked = day !== undefined && (day.close === undefined) !== (close === undefined)
    return isAsAsked ? { done: day } : { code: result.code }
  }
}

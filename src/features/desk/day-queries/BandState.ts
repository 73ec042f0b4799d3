import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { makeState } from '#core/makeState.ts'
import { openQuestions, type Sawaal, type SawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { isHua, type SawaalSeva } from '#data/desk/day-queries/SawaalSeva.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { refusalText } from './refusalText.ts'
import type { BandInput } from './screens.ts'

const SHORTEST_REASON = 3

/** A day on its way to being closed or reopened. */
export class BandState {
  day: SawaalDinPoora
  reason = ''
  readonly change: Action
  readonly #seva: SawaalSeva
  readonly #bhasha: Bhasha

  constructor(app: App, { seva, day }: BandInput) {
    this.day = day
    this.#seva = seva
    this.#bhasha = app.get(Bhasha)
    this.change = new Action(app)
    makeState(this, { day: observableRef, change: false })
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

  /** Some answer questions and don't close days: they come here all the same, and see what was answered. */
  get isForOthers(): boolean {
    const { close, canClose, isOwner } = this.day
    return !close && !canClose && !isOwner && !this.isBlocked
  }

  get needsReason(): boolean {
    return !this.isBlocked && (this.day.close !== undefined || this.open > 0)
  }

  get canAct(): boolean {
    const { canClose, canReopen, close } = this.day
    const isExplained = !this.needsReason || this.reason.trim().length >= SHORTEST_REASON
    return !this.change.busy && !this.isBlocked && (close ? canReopen : canClose) && isExplained
  }

  write(reason: string) {
    this.reason = reason
  }

  /** Answers the day once it is as asked. */
  async act(): Promise<SawaalDinPoora | undefined> {
    if (!this.canAct) return undefined
    const { shopId, date, close } = this.day
    const reason = this.reason.trim()
    return this.change.run(async () => {
      const now = close ? undefined : await this.readBeforeClose()
      if (now) return now
      const result = close
        ? await this.#seva.phirKholo(shopId, date, reason)
        : await this.#seva.bandKaro(shopId, date, this.open > 0 ? reason : '')
      const day = isHua(result) ? result.day : await this.#seva.dinLao(shopId, date)
      runInAction(() => {
        this.day = day ?? this.day
      })
      if (isHua(result)) return result.day
      // Only the answer was lost, or somebody else was faster. To stay here would offer to undo it, at the same place.
      const isAsAsked = day !== undefined && (day.close === undefined) !== (close === undefined)
      return isAsAsked ? day : new Refusal(this.#bhasha.configText(refusalText(result.code)))
    })
  }

  /** Whoever closes a day closes it with the answers that he sees, and a colleague may have given others since. */
  private async readBeforeClose(): Promise<SawaalDinPoora | Refusal | undefined> {
    const { shopId, date } = this.day
    const now = await this.#seva.dinLao(shopId, date)
    if (!now) return new Refusal(this.#bhasha.configText(refusalText('')))
    const isAsSeen = sameJson(answersOf(now), answersOf(this.day))
    if (!now.close && isAsSeen) return undefined
    runInAction(() => {
      this.day = now
    })
    // A colleague was faster. Sent all the same, it would close what the owner opens again in this very moment.
    return now.close ? now : new Refusal(this.#bhasha.configText(refusalText('not_found')))
  }
}

const answersOf = ({ questions }: SawaalDinPoora) =>
  questions.map(({ key, answer }) => [key, answer?.choice ?? null, answer?.value ?? null])

import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { openQuestions, type Sawaal, type SawaalDinPoora } from '#data/day-queries/SawaalDinPoora.ts'
import { isHua, type SawaalSeva } from '#data/day-queries/SawaalSeva.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { refusalText } from './refusalText.ts'
import type { JawabInput } from './screens.ts'

/** He types the value himself. */
export const TYPED = -1

/** Which question stands on the screen, what is chosen for it, and which one follows. */
export class JawabState {
  /** Replaced whole by each answer of the server. */
  day: SawaalDinPoora
  index: number
  /** An index into the question's options as the server sent them, or `TYPED`. */
  choice: number | undefined = undefined
  customText = ''
  readonly saving: Action
  /** Nothing is left to answer. */
  finished = false
  /** 1 when the last move went forward, -1 when it went back. */
  direction: 1 | -1 = 1
  readonly keys: readonly string[]
  readonly #seva: SawaalSeva
  readonly #bhasha: Bhasha
  readonly #latest: LatestLoad

  constructor(app: App, { seva, day, keys, start = 0 }: JawabInput) {
    this.#seva = seva
    this.day = day
    this.keys = keys
    this.index = Math.max(0, Math.min(start, keys.length - 1))
    this.#bhasha = app.get(Bhasha)
    this.saving = new Action(app)
    this.#latest = new LatestLoad(app.session)
    makeAutoObservable(this, { day: observableRef, saving: false, keys: false }, { autoBind: true })
    this.copyAnswer()
  }

  get question(): Sawaal | undefined {
    return this.questionAt(this.index)
  }

  /** Those that share the photo of this one, and have a place on it. */
  get onThisPhoto(): readonly Sawaal[] {
    const photo = this.question?.photoUrl
    return this.keys
      .flatMap((_key, index) => this.questionAt(index) ?? [])
      .filter(({ photoUrl, box }) => box && photoUrl === photo)
  }

  get canSave(): boolean {
    if (!this.question || !this.day.canAnswer || this.saving.busy) return false
    return this.choice === TYPED ? this.customText.trim() !== '' : this.choice !== undefined
  }

  get isLastOpen(): boolean {
    return openQuestions(this.day).every(({ key }) => key === this.question?.key)
  }

  questionAt(index: number): Sawaal | undefined {
    return this.day.questions.find(({ key }) => key === this.keys[index])
  }

  mayMoveTo(index: number): boolean {
    return !this.saving.busy && index !== this.index && index >= 0 && index < this.keys.length
  }

  moveTo(index: number) {
    if (this.mayMoveTo(index)) this.show(index)
  }

  choose(choice: number) {
    this.choice = choice
  }

  write(text: string) {
    this.customText = text
  }

  /** Answers whether it is saved. */
  async save(): Promise<boolean> {
    const { question, choice, day } = this
    if (!question || choice === undefined || !this.canSave) return false
    this.#latest.drop()
    const saved = await this.saving.run(async () => {
      const result = await this.send(day, question.key, choice, choice === TYPED ? this.customText.trim() : '')
      if (isHua(result)) return result.day
      if (result.code === 'not_found' || result.code === 'day_closed') void this.reload()
      return new Refusal(this.#bhasha.configText(refusalText(result.code)))
    })
    if (!saved) return false
    runInAction(() => {
      this.take(saved)
      this.showNextOpen()
    })
    return true
  }

  /** What is in the books is saved, though the server's reply was lost. */
  private async send({ shopId, date }: SawaalDinPoora, key: string, choice: number, value: string) {
    const result = await this.#seva.jawabDo(shopId, date, key, choice, value)
    if (isHua(result) || result.code) return result
    const day = await this.#seva.dinLao(shopId, date)
    const answer = day?.questions.find((question) => question.key === key)?.answer
    return day && answer?.choice === choice && (choice !== TYPED || answer.value === value) ? { day } : result
  }

  private async reload(): Promise<void> {
    const stillCurrent = this.#latest.start()
    const day = await this.#seva.dinLao(this.day.shopId, this.day.date)
    if (day && stillCurrent()) this.take(day)
  }

  private take(day: SawaalDinPoora) {
    const asked = this.question
    this.day = day
    const { question } = this
    // The same number would now stand for another answer.
    const isOther = question?.text !== asked?.text || !sameJson(question?.options, asked?.options)
    // On a closed day his own choice would pass for what somebody else has answered.
    if (isOther || (question?.answer && !day.canAnswer)) this.copyAnswer()
  }

  /** Forward and around the end; the same one may be the only one left. */
  private showNextOpen() {
    const { length } = this.keys
    const next = this.keys
      .map((_key, step) => (this.index + step + 1) % length)
      .find((index) => {
        const question = this.questionAt(index)
        return question && !question.answer
      })
    if (next === undefined) this.finished = true
    else this.show(next)
  }

  private show(index: number) {
    this.direction = this.index < index ? 1 : -1
    this.index = index
    this.copyAnswer()
  }

  private copyAnswer() {
    const answer = this.question?.answer
    this.choice = answer?.choice
    this.customText = answer?.choice === TYPED ? answer.value : ''
  }
}

import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonObject } from '#core/json/JsonObject.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { makeState } from '#core/makeState.ts'
import { openQuestions, type Sawaal, type SawaalDinPoora } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { isHua, type SawaalSeva } from '#data/desk/day-queries/SawaalSeva.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { refusalText } from './refusalText.ts'
import type { JawabInput } from './screens.ts'

/** He types the value himself. */
export const TYPED = -1
/** So old a question isn't answered before it has been read anew. */
const OLD_MS = 30_000

type Answer = Pick<NonNullable<Sawaal['answer']>, 'choice' | 'value'>

/** Which question stands on the screen, what is chosen for it, and which one follows. */
export class JawabState extends InApp {
  /** Replaced whole by each answer of the server. */
  day: SawaalDinPoora
  index: number
  /** An index into the question's options as the server sent them, or `TYPED`. */
  choice: number | undefined = undefined
  customText = ''
  readonly saving: Action
  readonly work: Work
  /** Nothing is left to answer. */
  finished = false
  /** 1 when the last move went forward, -1 when it went back. */
  direction: 1 | -1 = 1
  readonly keys: readonly string[]
  readonly #seva: SawaalSeva
  readonly #bhasha = this.app.get(Bhasha)
  readonly #latest: LatestLoad
  readonly #clock = this.app.platform.clock
  /** undefined: whoever has opened it may have read the day long ago. */
  #readAt: Date | undefined
  /** May have arrived, though its reply was lost. */
  #sent: (Answer & { readonly key: string }) | undefined

  constructor(app: App, { seva, day, keys, start = 0 }: JawabInput) {
    super(app)
    this.#seva = seva
    this.day = day
    this.keys = keys
    this.index = Math.max(0, Math.min(start, keys.length - 1))
    this.saving = new Action(app)
    this.#latest = new LatestLoad(app.session)
    this.copyAnswer()
    this.work = new Work(() => this.unsaved)
    makeState(this, { day: observableRef, saving: false, keys: false })
  }

  get question(): Sawaal | undefined {
    return this.questionAt(this.index)
  }

  /** The questions that share the photo of this one, and have a place on it. */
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
      const answer = { choice, value: choice === TYPED ? this.customText.trim() : '' }
      const why = await this.whyNotAsSeen(question, answer)
      if (why !== undefined) return new Refusal(this.#bhasha.configText(refusalText(why)))
      this.#sent = { key: question.key, ...answer }
      const result = await this.send(day, question.key, choice, answer.value)
      if (isHua(result)) {
        const now = result.day.questions.find(({ key }) => key === question.key)
        if (!now || isSameQuestion(now, question)) return result.day
        // Asked anew while he tapped: what is saved stands in the place of his answer, and may be another one.
        this.take(result.day)
        return new Refusal(this.#bhasha.configText(refusalText('not_found')))
      }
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

  /** A colleague may have answered it meanwhile, or the desk asks anew: his answer would be written over unseen. */
  private async whyNotAsSeen(seen: Sawaal, answer: Answer): Promise<string | undefined> {
    if (this.#readAt && this.#clock.now().getTime() - this.#readAt.getTime() < OLD_MS) return undefined
    const day = await this.#seva.dinLao(this.day.shopId, this.day.date)
    if (!day) return ''
    const now = day.questions.find(({ key }) => key === seen.key)
    const own = this.#sent?.key === seen.key ? this.#sent : undefined
    const isAsSeen =
      now && isSameQuestion(now, seen) && [seen.answer, answer, own].some((one) => isSameAnswer(now.answer, one))
    runInAction(() => {
      this.take(day)
      if (!isAsSeen) this.copyAnswer()
    })
    if (!day.canAnswer) return 'day_closed'
    return isAsSeen ? undefined : 'not_found'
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
    this.#readAt = this.#clock.now()
    const { question } = this
    // On a closed day his own choice would pass for what somebody else has answered.
    if (!isSameQuestion(question, asked) || (question?.answer && !day.canAnswer)) this.copyAnswer()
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
    Object.assign(this, this.given)
  }

  /** What the question's answer looks like here. */
  private get given() {
    const answer = this.question?.answer
    return { choice: answer?.choice, customText: answer?.choice === TYPED ? answer.value : '' }
  }

  private get unsaved(): JsonObject {
    const { choice, customText, given } = this
    return sameJson({ choice, customText }, given) ? {} : { choice, customText }
  }
}

/** Of another question, the same number would stand for another answer. */
const isSameQuestion = (now: Sawaal | undefined, asked: Sawaal | undefined) =>
  now?.text === asked?.text && sameJson(now?.options, asked?.options)

const isSameAnswer = (now: Answer | undefined, seen: Answer | undefined) =>
  now?.choice === seen?.choice && (now?.choice !== TYPED || now.value === seen?.value)

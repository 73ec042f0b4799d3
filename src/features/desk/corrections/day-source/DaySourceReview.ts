import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { readTypedPaise } from '#core/money/typedAmount.ts'
import { type CorrectionCode, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { SourceCashExpenseClient } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import {
  CorrectionDaySourceClient,
  type CorrectionDayView,
} from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import { sameDayTarget } from '#data/desk/corrections/dayTarget.ts'
import { ReviewRun } from '#data/desk/corrections/ReviewRun.ts'
import type { DaySourceReviewed } from '../doors.ts'

type Status = 'loading' | 'ready' | 'published' | 'routed_to_desk' | 'confirmed'

interface Loaded {
  readonly client: CorrectionDaySourceClient
  readonly views: readonly CorrectionDayView[]
  readonly photo: Blob
  /** Whoever comes back has said before whether his cash has paid for the night. */
  readonly isPaid: boolean
}

/** How far the review of some figures and their photo has come. Whatever fails leads back to its beginning. */
export class DaySourceReview extends InApp {
  loaded: Loaded | undefined = undefined
  photoIs: 'coming' | 'seen' | 'broken' = 'coming'
  /** What the server made of the last step, for each figure. */
  answered: readonly CorrectionDayView[] = []
  /** What he has answered isn't what this view says: confirmed again, it would be refused for ever. */
  otherwise: CorrectionDayView | undefined = undefined
  readonly run: ReviewRun
  readonly stillCurrent: () => boolean
  readonly #opened: DaySourceReviewed

  constructor(app: App, opened: DaySourceReviewed) {
    super(app)
    this.#opened = opened
    this.stillCurrent = opened.stillCurrent
    this.run = new ReviewRun(app, opened.stillCurrent)
    makeState(this, {
      loaded: observableRef,
      answered: observableRef,
      otherwise: observableRef,
      run: false,
      stillCurrent: false,
    })
    void this.load()
  }

  /** One for each figure, in their order. */
  get views(): readonly CorrectionDayView[] {
    return (this.loaded?.views ?? []).map(
      (view) => this.answered.find(({ target }) => sameDayTarget(target, view.target)) ?? view,
    )
  }

  /** Figures with which something is left to do. */
  get left(): readonly CorrectionDayView[] {
    return this.views.filter((view) => !this.answered.includes(view) && !isOver(view) && !this.#wasAsked(view))
  }

  get status(): Status | CorrectionCode {
    const { views, left, run, photoIs } = this
    if (!this.stillCurrent()) return 'disabled'
    if (run.failure) return run.failure
    if (views.length === 0) return 'loading'
    if (photoIs === 'broken') return 'unavailable'
    if (left.length > 0) return 'ready'
    if (views.every(({ state }) => state === 'routed_to_desk')) return 'routed_to_desk'
    return views.every(isOver) ? 'confirmed' : 'published'
  }

  get isDone(): boolean {
    return !this.run.failure && this.views.length > 0 && this.left.length === 0
  }

  /** What the user can do next; he sees it also while it runs. */
  get next(): 'publish' | 'confirm' | 'reload' | undefined {
    if (!this.stillCurrent() || this.otherwise) return undefined
    if (!this.loaded || this.photoIs === 'broken') return this.run.busy ? undefined : 'reload'
    if (this.status !== 'ready' || this.photoIs !== 'seen') return undefined
    return 'binding' in this.#opened.source ? 'confirm' : 'publish'
  }

  async load(): Promise<void> {
    if (this.run.busy) return
    this.forget()
    const { groupId, shopId, source, stillCurrent } = this.#opened
    const userId = this.app.session.getUserId() ?? ''
    const loaded = await this.run.run(async (): Promise<Loaded> => {
      const opening = { userId, groupId, shopId, stillCurrent, isEnabled: stillCurrent }
      const client = await CorrectionDaySourceClient.open(this.app, opening)
      const views = await ('binding' in source
        ? Promise.all([client.loadForReply(source.binding)])
        : Promise.all(source.targets.map((target) => client.loadForMessage(target, source.message))))
      const [photo, isPaid] = await Promise.all([client.fetchMedia(views[0]?.mediaId ?? ''), this.#isPaid(views[0])])
      return { client, views, photo, isPaid }
    })
    runInAction(() => {
      this.loaded = loaded
    })
  }

  seePhoto(photo: Blob) {
    if (this.loaded?.photo === photo) this.photoIs = 'seen'
  }

  losePhoto(photo: Blob) {
    if (this.loaded?.photo === photo) this.photoIs = 'broken'
  }

  /** Confirms what the user has answered, or asks for the review of his photo: of one figure after the other. */
  async act(): Promise<void> {
    if (this.run.busy || !this.loaded) return
    const { client } = this.loaded
    const { left } = this
    const { source } = this.#opened
    const answered = await this.run.run(async () => {
      failUnless(this.photoIs === 'seen', 'held')
      const views = []
      for (const view of left) {
        views.push(
          await ('binding' in source ? client.confirmReply(source.binding, view) : client.publishQuestion(view)),
        )
      }
      return views
    })
    runInAction(() => {
      if (answered) {
        this.answered = answered
        return
      }
      this.forget()
      const [view] = left
      const isOther = view && 'binding' in source && readTypedPaise(source.binding.replyText) !== toPaise(view.amount)
      if (isOther && this.run.failure === 'held') this.otherwise = view
    })
  }

  /** What the night has cost left nobody's cash, or that of somebody else: he isn't asked again. */
  async sayNotFromCash(): Promise<void> {
    const { source, ...opened } = this.#opened
    const [view] = this.views
    if (!view || !('binding' in source)) return
    const { binding } = source
    try {
      const opening = { ...opened, userId: binding.userId, binding, view }
      await (await SourceCashExpenseClient.create(this.app, opening)).night.settle(view.amount)
    } catch (error) {
      AppLogger.error('The phone can’t keep whose cash the night’s expenses have left', error)
    }
  }

  async #isPaid(view: CorrectionDayView | undefined): Promise<boolean> {
    const { source, leadsOn, ...opened } = this.#opened
    if (!view || !leadsOn || !('binding' in source)) return false
    const { userId, target } = source.binding
    if (target.recordKind !== 'night' || target.field !== 'expense_total' || target.nightEntry) return false
    try {
      const client = await SourceCashExpenseClient.ofNight(this.app, { ...opened, ...target, userId })
      return await client.night.isSettled(view.amount, await client.readSavedAttempt())
    } catch (error) {
      AppLogger.error('The phone can’t tell whether a night was paid', error)
      return false
    }
  }

  /** Whoever comes back, also after a step that was cut short, has asked before: his question stands in the group. */
  #wasAsked({ noticeId, questionMessageId }: CorrectionDayView): boolean {
    const { source, leadsOn } = this.#opened
    return Boolean(leadsOn) && !('binding' in source) && noticeId !== undefined && questionMessageId !== undefined
  }

  private forget() {
    this.loaded = undefined
    this.answered = []
    this.otherwise = undefined
    this.photoIs = 'coming'
  }
}

/** The desk has it, or it is confirmed. */
const isOver = ({ state }: CorrectionDayView): boolean =>
  state === 'routed_to_desk' || state === 'confirmed_human_source_association'

import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { readTypedPaise } from '#core/money/typedAmount.ts'
import { type CorrectionCode, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import {
  CorrectionDaySourceClient,
  type CorrectionDayView,
} from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import { ReviewRun } from '#data/desk/corrections/ReviewRun.ts'
import type { DaySourceReviewed } from '../doors.ts'

/** States in which nothing is left to do. */
const DONE: readonly string[] = ['published', 'routed_to_desk', 'confirmed']

type Status = 'loading' | 'ready' | 'published' | 'routed_to_desk' | 'confirmed'

interface Loaded {
  readonly client: CorrectionDaySourceClient
  readonly view: CorrectionDayView
  readonly photo: Blob
}

/** How far the review of one figure and its photo has come. Whatever fails leads back to its beginning. */
export class DaySourceReview extends InApp {
  loaded: Loaded | undefined = undefined
  photoIs: 'coming' | 'seen' | 'broken' = 'coming'
  /** What the server made of the last step. */
  answered: CorrectionDayView | undefined = undefined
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

  get view(): CorrectionDayView | undefined {
    return this.answered ?? this.loaded?.view
  }

  get status(): Status | CorrectionCode {
    const { view, answered, run, photoIs } = this
    if (!this.stillCurrent()) return 'disabled'
    if (run.failure) return run.failure
    if (!view) return 'loading'
    if (photoIs === 'broken') return 'unavailable'
    if (view.state === 'routed_to_desk') return 'routed_to_desk'
    if (view.state === 'confirmed_human_source_association') return 'confirmed'
    return answered ? 'published' : 'ready'
  }

  get isDone(): boolean {
    return DONE.includes(this.status)
  }

  /** Whoever comes back has asked before: his question stands in the group. */
  get wasAsked(): boolean {
    const { noticeId, questionMessageId } = this.view ?? {}
    return !('binding' in this.#opened.source) && noticeId !== undefined && questionMessageId !== undefined
  }

  /** What the user can do next; he sees it also while it runs. */
  get next(): 'publish' | 'confirm' | 'reload' | undefined {
    if (!this.stillCurrent() || this.otherwise) return undefined
    if (!this.view || this.photoIs === 'broken') return this.run.busy ? undefined : 'reload'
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
      const view = await ('binding' in source
        ? client.loadForReply(source.binding)
        : client.loadForMessage(source.target, source.message))
      return { client, view, photo: await client.fetchMedia(view.mediaId) }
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

  /** Confirms what the user has answered, or asks for the review of his photo. */
  async act(): Promise<void> {
    if (this.run.busy || !this.loaded) return
    const { client, view } = this.loaded
    const { source } = this.#opened
    const answered = await this.run.run(async () => {
      failUnless(this.photoIs === 'seen', 'held')
      return 'binding' in source ? client.confirmReply(source.binding, view) : client.publishQuestion(view)
    })
    runInAction(() => {
      if (answered) {
        this.answered = answered
        return
      }
      this.forget()
      const isOther = 'binding' in source && readTypedPaise(source.binding.replyText) !== toPaise(view.amount)
      if (isOther && this.run.failure === 'held') this.otherwise = view
    })
  }

  private forget() {
    this.loaded = undefined
    this.answered = undefined
    this.otherwise = undefined
    this.photoIs = 'coming'
  }
}

import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ChatApi } from './ChatApi.ts'
import { type ChatGroup, type ChatPdfControls, readChatPdfControls } from './ChatGroup.ts'

const LONGEST_SLEEP_MS = 12 * 3_600_000

/** What the groups have said in this session about the cards that they show. A list of groups may tell less than one call. */
class KnownProcessing {
  private readonly byGroup = new Map<string, ChatPdfControls>()

  constructor(app: App) {
    app.session.onChange(() => this.byGroup.clear())
  }

  /** What holds for the group, with the newest that it has said of its cards. */
  complete(groupId: string, own: ChatPdfControls): ChatPdfControls {
    const known = this.byGroup.get(groupId)
    const says =
      own.processingCardsAllowed !== undefined ||
      own.processingPrivateReview ||
      own.processingSourceGroupId !== undefined
    if (known && !(says && own.revision >= known.revision)) {
      const { processingCardsAllowed, processingPrivateReview, processingSourceGroupId } = known
      return { ...own, processingCardsAllowed, processingPrivateReview, processingSourceGroupId }
    }
    if (says) this.byGroup.set(groupId, own)
    return own
  }
}

/** Whether a group takes PDFs now, by the server's clock. It can end while one chooses a file. */
export class PdfPolicy extends InApp {
  controls: ChatPdfControls
  allowed = false
  readonly #groupId: string
  readonly #known = this.app.get(KnownProcessing)
  readonly #api = this.app.get(ChatApi)
  readonly #clock = this.app.platform.clock
  readonly #lifecycle = this.app.platform.lifecycle
  readonly #latest: LatestLoad
  readonly #asking = new RunOnceMore(() => this.ask())
  /** When the controls came, by the phone's clock. */
  #since: number
  #stopTimer = () => {}

  constructor(app: App, { id, pdfControls }: ChatGroup) {
    super(app)
    this.#groupId = id
    this.#latest = new LatestLoad(app.session)
    this.#since = this.#clock.now().getTime()
    this.controls = this.#known.complete(id, pdfControls ?? readChatPdfControls(new JsonFields({})))
    this.allowed = this.#isAllowedNow
    makeState(this, { controls: observableRef, start: false })
  }

  /** Keeps it true until the answer is called. */
  start(): () => void {
    const endFollowing = this.#lifecycle.onChange((state) => {
      if (state === 'hidden') return
      this.check()
      void this.refresh()
    })
    this.check()
    void this.refresh()
    return () => {
      endFollowing()
      this.#latest.drop()
      this.#stopTimer()
    }
  }

  /** Looks at the clock, and again when it ends. */
  check() {
    this.#stopTimer()
    this.allowed = this.#isAllowedNow
    const { pdfDisabledAt } = this.controls
    const left = this.allowed && pdfDisabledAt ? pdfDisabledAt.getTime() - this.now : 0
    // A browser forgets a timer of more than 24 days, and a phone that slept wakes late.
    if (left > 0) this.#stopTimer = this.#clock.after(Math.min(left, LONGEST_SLEEP_MS), this.check)
  }

  /** Asks the server. Without an answer all stays as it was. */
  refresh(): Promise<void> {
    return this.#asking.ask()
  }

  private get now(): number {
    const elapsed = this.#clock.now().getTime() - this.#since
    return this.controls.serverNow ? this.controls.serverNow.getTime() + elapsed : this.#clock.now().getTime()
  }

  get #isAllowedNow(): boolean {
    const { manualPdfAllowed, pdfDisabledAt } = this.controls
    return manualPdfAllowed && (!pdfDisabledAt || this.now < pdfDisabledAt.getTime())
  }

  private async ask(): Promise<void> {
    const stillWanted = this.#latest.start()
    const { value } = await this.#api.call(
      { method: 'GET', path: apiPath`/api/chat/groups/${this.#groupId}/capabilities`, seconds: 12 },
      (answer) => answer.object('pdf_controls', readChatPdfControls) ?? readChatPdfControls(answer),
    )
    if (!value || !stillWanted()) return
    runInAction(() => {
      this.#since = this.#clock.now().getTime()
      this.controls = this.#known.complete(this.#groupId, value)
      this.check()
    })
  }
}

import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { Load, oldestOf } from '#core/async/Load.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { type CashRequest, openRequestsFor } from '#data/money/cash/CashRequest.ts'
import { cashDecision } from '#data/money/cash/cashDecision.ts'
import type { CashPerson } from '#data/money/cash/cashPeople.ts'
import { tellUsersApart } from '#data/money/cash/tellApart.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import type { Loading } from '#kit/layout/LoadView.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { cashActionErrorText } from './cashActionErrorText.ts'
import { recentRequests } from './recentRequests.ts'

type Requests = readonly CashRequest[]

const SECONDS_BETWEEN_READINGS = 15

interface Answer {
  readonly saving: SureSave
  /** Why the cash isn't handed over; undefined when it is. */
  readonly refusal: string | undefined
}

/** The requests that this user has to answer, and what became of earlier ones. */
export class HandoverState extends InApp {
  /** The server's time, by which requests run out. It moves each second: whoever reads it is drawn as often. */
  now: Date
  /** The user's answers, by the ids of their requests: those that are being sent, and those whose end nobody knows. */
  private answers: ReadonlyMap<string, Answer> = new Map()
  #isReading = false
  readonly #clock = this.app.get(ServerClock)
  readonly #cash: CashClient
  readonly #bhasha = this.app.get(Bhasha)
  readonly #waiting: Load<Requests>
  readonly #received: Load<Requests>
  readonly #sent: Load<Requests>
  readonly #details: Load<ReadonlyMap<string, string>>
  readonly #reading = new RunOnceMore(() => this.#readAll())

  constructor(app: App) {
    super(app)
    const cash = app.get(CashClient)
    this.#cash = cash
    this.#waiting = new Load(app, async () => {
      const { data } = await cash.getPendingRequests()
      return data && openRequestsFor(data, this.me, this.#clock.now())
    })
    this.#received = new Load(app, (kept) => kept.get(CashClient).getRequests('received'))
    this.#sent = new Load(app, (kept) => kept.get(CashClient).getRequests('sent'))
    this.#details = new Load(app, async (kept) => {
      const { data } = await kept.get(CashClient).getTenantUsers()
      return data && tellUsersApart(data)
    })
    this.now = this.#clock.now()
    makeState<this, 'answers'>(this, { now: observableRef, answers: observableRef, start: false })
  }

  get me(): string {
    return this.app.session.getUserId() ?? ''
  }

  /** Whether any of the lists has loaded or failed. Until then the page only shows that it loads. */
  get hasBegun(): boolean {
    return [this.#waiting, this.#received, this.#sent].some(({ value, hasFailed }) => value || hasFailed)
  }

  /**
   * The requests that this user has to answer. Reading them anew by itself takes away neither the list nor a failure.
   */
  get waiting(): Loading<Requests> {
    const { value, readAt, hasFailed } = this.#waiting
    return { value, readAt, hasFailed, isLoading: false, load: this.refresh }
  }

  get recent(): Loading<Requests> {
    const both = [this.#received, this.#sent] as const
    const [received, sent] = both.map(({ value }) => value)
    const isThere = received || sent
    return {
      value: isThere && recentRequests(received ?? [], sent ?? [], this.#waiting.value ?? []),
      readAt: oldestOf(both),
      hasFailed: both.some(({ hasFailed }) => hasFailed),
      isLoading: false,
      load: this.refresh,
    }
  }

  /** What tells somebody from a colleague of the same name. */
  detailsOf = ({ id }: CashPerson): string | undefined => this.#details.value?.get(id)

  answerTo = ({ id }: CashRequest): SureSave | undefined => this.answers.get(id)?.saving

  get isAnswering(): boolean {
    return [...this.answers.values()].some(({ saving }) => saving.state === 'saving')
  }

  /** Ends with a reading that began after this call. */
  refresh(): Promise<void> {
    return this.#reading.ask()
  }

  /** Answers a request. `refusal`: why not; without it the cash is handed over. */
  async answer(request: CashRequest, refusal?: string): Promise<void> {
    if (this.isAnswering) return
    const open = this.answers.get(request.id)
    // If an earlier answer may have arrived, only that one is looked for, whichever button was tapped now.
    const answer = open ?? { saving: new SureSave(this.app), refusal }
    this.answers = new Map([...this.answers, [request.id, answer]])
    const end = await cashDecision(this.#cash, answer.saving, request, answer.refusal)
    if (!end) return
    runInAction(() => this.ended(request, answer, end))
    await this.refresh()
  }

  private ended({ id, amount }: CashRequest, { saving, refusal }: Answer, end: 'saved' | 'refused' | 'unknown') {
    const t = this.#bhasha.of(cashTexts)
    if (end === 'unknown') return snack(this.#bhasha.of(formTexts).notKnownYet, { tone: 'warning' })
    this.answers = new Map([...this.answers].filter(([one]) => one !== id))
    if (end === 'refused') return snack(cashActionErrorText(this.#bhasha, saving.refusal!), { tone: 'error' })
    this.app.get(CashNews).raise()
    this.#waiting.change((requests) => requests.filter((one) => one.id !== id))
    snack(refusal === undefined ? t.handedOver(formatPaiseRupees(amount)) : t.refused, { tone: 'success' })
  }

  /** Reads now, and every 15 seconds while the app is in front and `isOnTop` says that the page is seen. */
  start(isOnTop: () => boolean): () => void {
    const { clock, lifecycle } = this.app.platform
    let stop = () => {}
    let seconds = 0
    const tick = () => {
      stop = clock.after(1000, tick)
      if (!isOnTop()) return
      seconds += 1
      runInAction(() => {
        this.now = this.#clock.now()
      })
      if (seconds % SECONDS_BETWEEN_READINGS === 0) this.readQuietly()
    }
    const restart = () => {
      stop()
      if (lifecycle.state !== 'front') return
      stop = clock.after(1000, tick)
      this.readQuietly()
    }
    restart()
    return endAll([lifecycle.onChange(restart), () => stop()])
  }

  private readQuietly() {
    if (!this.#isReading && !this.isAnswering) void this.refresh()
  }

  async #readAll(): Promise<void> {
    this.#isReading = true
    try {
      await this.#waiting.load()
      await Promise.all([this.#received.load(), this.#sent.load(), this.#details.fresh || this.#details.load()])
    } finally {
      this.#isReading = false
    }
  }
}

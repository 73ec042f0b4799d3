import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { asNumber } from '#core/json/convert.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { type CloseEnd, type CloseInput, closeReview, saleFinanceReview } from '../doors.ts'
import { EvidenceState } from '../evidence/EvidenceState.ts'
import { type Proving, proveNight } from '../evidence/proveNight.tsx'
import { StepText } from '../StepText.tsx'
import { StepWalk } from '../StepWalk.ts'
import { CloseState, type CloseStep } from './CloseState.ts'
import { closeWords } from './closeWords.ts'
import { stepWords } from './stepWords.ts'
import { tellOthersExpenses } from './tellOthersExpenses.tsx'
import { sayNotRead, writeExpensesFirst } from './writeExpensesFirst.tsx'

/** Longer than a look takes on most lines. The questions do without what comes later. */
const MOST_WAIT_MS = 3000

interface Surroundings {
  /** Whether nothing lies over the page of this close. */
  readonly isOnTop: () => boolean
  /** Ends this close, down to the chat. */
  readonly leave: (end?: CloseEnd) => void
}

/** The way through the close of one day: each question comes by itself once the one before is answered with "yes". */
export class CloseWay extends InApp {
  readonly state: CloseState
  /** Of the money alone. */
  readonly proving: Proving | undefined
  readonly #walk = new StepWalk(() => this.takeStep())
  readonly #input: CloseInput
  readonly #around: Surroundings
  /** What is known of the night stands in the questions about its money. */
  #nightSeen: Promise<unknown> | undefined

  constructor(app: App, input: CloseInput, around: Surroundings) {
    super(app)
    this.#input = input
    this.#around = around
    this.state = new CloseState(app, input)
    this.proving = this.provingOf(this.state.close?.businessDay)
  }

  /** The money of a day needs no choice: its page leads on as soon as it is open. */
  begin = (): void => {
    if (!this.proving) return
    this.#nightSeen ??= Promise.race([this.proving.evidence.look(this.app), this.app.platform.clock.wait(MOST_WAIT_MS)])
    this.#walk.begin()
  }

  goOn = (): Promise<void> => this.#walk.goOn()

  lookUp = async (day = this.state.typedDay): Promise<void> => {
    if (!this.state.canAct) return
    this.state.typeDay(day)
    await this.state.lookUp()
    const { run, toCheck, isDayClosed } = this.state
    // What holds the sale up comes first.
    if (!run.failure && !toCheck && !isDayClosed) await this.goOn()
  }

  /** So many were written, as the user has counted them. */
  countPages = async (pages: number): Promise<void> => {
    this.state.typePages(String(pages))
    await this.goOn()
    if (this.state.step === 'enroll') this.state.typePages('')
  }

  openPayment = (): void => {
    const { businessDay, manifestId } = this.state.close ?? {}
    if (!businessDay || !manifestId || !this.state.canAct) return
    const { groupId, shopId, userId } = this.#input
    const stillCurrent = this.state.isCurrent
    const shared = { ...this.#input, stillCurrent, leave: this.#around.leave }
    const onContinue = (settled: NonNullable<CloseInput['settled']>) => open(closeReview, { ...shared, settled })
    void open(saleFinanceReview, { groupId, shopId, userId, businessDay, manifestId, stillCurrent, onContinue })
  }

  /** Answers whether the next one may follow at once. */
  private async takeStep(): Promise<boolean> {
    const { state } = this
    if (state.isToConfirm) await this.#nightSeen
    const { step } = state
    // He may have left meanwhile: the question would stand over another page.
    if (!this.#around.isOnTop()) return false
    if (step === 'closed' && !state.isFinance) this.openPayment()
    if (!state.canGoOn) return false
    if (step === 'close' && !((await this.haveExpensesLeft()) && this.#around.isOnTop())) return false
    if (state.isToConfirm && !((await this.ask(step)) && state.step === step)) return false
    await state.advance()
    if (state.run.failure === 'held' && step === 'source_preview') return this.prove()
    return !state.run.failure && state.step !== step
  }

  /** What was spent has left the cash by the books, or he has said that it didn't come from there. */
  private async haveExpensesLeft(): Promise<boolean> {
    if (!this.proving) return true
    const { evidence, scope } = this.proving
    const stillCurrent = this.state.isCurrent
    const night = evidence.receipt ? evidence : await evidence.look(this.app)
    if (!night) {
      if (stillCurrent()) sayNotRead(this.app)
      return false
    }
    if (evidence.isOthers) return tellOthersExpenses(this.app, { ...scope, stillCurrent })
    const { receipt } = night
    return !receipt || writeExpensesFirst(this.app, { ...scope, receipt, stillCurrent })
  }

  private ask(step: CloseStep): Promise<boolean | undefined> {
    const bhasha = this.app.get(Bhasha)
    const say = closeWords(bhasha, this.state.isFinance)
    const words = stepWords(bhasha, this.state, {
      days: this.#input.days(),
      night: this.proving?.evidence.receipt,
      upi: asNumber(this.#input.settled?.enrollment.written_upi_cents),
    })
    return confirm({
      title: say(`close_${step}`),
      text: <StepText {...words} exact={say('close_warning')} />,
      yes: say('close_confirm'),
      yesTestId: 'close-yes',
      noTestId: 'close-no',
    })
  }

  private async prove(): Promise<boolean> {
    await this.#nightSeen
    if (!this.proving || !this.#around.isOnTop()) return false
    return proveNight(this.proving)
  }

  private provingOf(businessDay: Proving['scope']['businessDay'] | undefined): Proving | undefined {
    const {
      groupId,
      shopId,
      userId,
      messages,
      older,
      settled,
      findQuestion,
      answered,
      hasSentSlip = false,
    } = this.#input
    if (!settled || !businessDay) return undefined
    const scope = { groupId, shopId, userId, businessDay }
    const input = { scope, messages, older, answered, stillCurrent: this.state.isCurrent }
    const evidence = new EvidenceState(input)
    const askInChat = async (asked: readonly CorrectionDayView[]) => {
      const questions = []
      for (const one of asked) {
        const question = await findQuestion(one)
        if (!question) return
        questions.push(question)
      }
      if (!this.state.isCurrent()) return
      this.#around.leave({ questions, settled, answered: evidence.toldThen })
    }
    const photographSlip = () => {
      if (this.state.isCurrent()) this.#around.leave({ slipFor: settled })
    }
    return { ...input, evidence, askInChat, photographSlip, hasSentSlip }
  }
}

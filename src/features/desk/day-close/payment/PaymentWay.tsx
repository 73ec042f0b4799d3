/*
 * Walks a closed sale's payment through its saved stages, asking before each step is sent. Loading
 * starts the walk, and takeStep's answer tells it whether to continue. Once the stage is settled,
 * control passes to the input's onContinue.
 */
import type { App } from '#core/App.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { SavedReview } from '#data/desk/corrections/SavedReview.ts'
import { SaleFinanceClient, type SaleFinanceStep } from '#data/desk/day-close/SaleFinanceClient.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { amountLines, amountsOfPayment } from '../dayAmounts.ts'
import type { SaleFinanceInput } from '../doors.ts'
import { StepText } from '../StepText.tsx'
import { StepWalk } from '../StepWalk.ts'
import { closedAmountTexts } from '../texts/index.ts'
import { saleFinanceTexts } from './texts/index.ts'

/** Takes a sale's payment into the accounts, and leads on from there. */
export class PaymentWay {
  readonly review: SavedReview<SaleFinanceStep, SaleFinanceClient>
  readonly #walk = new StepWalk(() => this.takeStep())
  readonly #bhasha: Bhasha
  readonly #input: SaleFinanceInput
  readonly #isOnTop: () => boolean

  constructor(app: App, input: SaleFinanceInput, isOnTop: () => boolean) {
    const { stillCurrent } = input
    const open = () => SaleFinanceClient.open(app, input)
    this.review = new SavedReview(app, { stillCurrent, open, confirm: (client) => client.advance() })
    this.#bhasha = app.get(Bhasha)
    this.#input = input
    this.#isOnTop = isOnTop
  }

  load = async (): Promise<void> => {
    await this.review.load()
    await this.goOn()
  }

  goOn = (): Promise<void> => this.#walk.goOn()

  /** Answers whether the next one may follow at once. */
  private async takeStep(): Promise<boolean> {
    const { review } = this
    const { saved } = review
    if (!saved || !review.canAct || !this.#isOnTop()) return false
    if (saved.stage === 'settled') {
      // Not awaited: the walk ends here however long the continuation takes.
      void this.#input.onContinue(saved)
      return false
    }
    const isSure = await this.ask(saved)
    // The question may stand open for a while. A yes counts only for the very step it showed, so a
    // replaced saved object voids it.
    if (!isSure || !review.canAct || review.saved !== saved) return false
    await review.confirm()
    // A failure stops the walk, so the person decides about a retry.
    return !review.run.failure
  }

  private ask(step: SaleFinanceStep): Promise<boolean | undefined> {
    const t = this.#bhasha.of(saleFinanceTexts)
    const amounts = this.#bhasha.of(closedAmountTexts)
    const { stage, enrollment } = step
    // Before enrolment the sale's total is shown, 125050 cents as 1250.5 rupees; afterwards the
    // payment's split by kind.
    const words =
      stage === 'ready' || stage === 'enroll_pending'
        ? { plain: t.takenOver, figures: [formatPaiseRupees(Number(enrollment.total_cents) / 100)] }
        : { plain: t.booked, figures: amountLines(amounts, amountsOfPayment(step)) }
    return confirm({
      title: t.confirm,
      text: <StepText {...words} exact={t.warning} />,
      yes: t.ok,
      yesTestId: 'finance-yes',
      noTestId: 'finance-no',
    })
  }
}

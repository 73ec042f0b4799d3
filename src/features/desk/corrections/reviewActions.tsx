/*
 * Provides the text buttons that open a review: of a sale date, of a corrected amount, and of the
 * source behind a day's reply. Each hands its binding and stillCurrent on to the screen, and puts
 * an id from the binding into its test id so that several buttons can be told apart. Only the day
 * source review acts on how its screen ends; the other two leave that end unused.
 */
import { observer } from 'mobx-react-lite'
import type { CorrectionDayReplyBinding, SaleCorrectionBinding } from '#data/desk/corrections/bindings.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import type { SaleDateReplyBinding } from '#data/desk/questions/saleDateBinding.ts'
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { amountReview, daySourceReview, type Reviewed, saleDateReview } from './doors.ts'
import { openNightOf } from './openNightOf.ts'
import { answerTexts } from './texts/index.ts'

const Action = (props: { label: string; testId: string; onTap: () => unknown }) => (
  <Button {...props} kind="text" look="v2" />
)

export const SaleDateReviewAction = (opened: Reviewed<SaleDateReplyBinding>) => (
  <Action
    label={useTexts(answerTexts).reviewSaleDate}
    testId={`sale-date-review-${opened.binding.confirmMessageId}`}
    onTap={() => open(saleDateReview, opened)}
  />
)

export const CorrectionReplyReviewAction = observer(function CorrectionReplyReviewAction(
  opened: Reviewed<SaleCorrectionBinding>,
) {
  const { configText } = useApp().get(Bhasha)
  return (
    <Action
      label={configText('correction.review')}
      testId={`correction-review-${opened.binding.replyId}`}
      onTap={() => open(amountReview, opened)}
    />
  )
})

interface DaySourceProps extends Reviewed<CorrectionDayReplyBinding> {
  shopId: string
  onAnswerAgain: () => void
}

export function DaySourceReviewAction({ binding, shopId, stillCurrent, onAnswerAgain }: DaySourceProps) {
  const review = async () => {
    const { groupId } = binding.target
    // The end of the screen decides what follows: 'answerAgain' goes back to the caller,
    // 'nightForm' opens the night with the same binding and the same stillCurrent, and any other
    // end does nothing more.
    const end = await open(daySourceReview, { groupId, shopId, source: { binding }, stillCurrent })
    if (end === 'answerAgain') onAnswerAgain()
    if (end === 'nightForm') await openNightOf(binding, shopId, stillCurrent)
  }
  return (
    <Action
      label={useTexts(daySourceTexts).title}
      testId={`day-source-reply-action-${binding.replyId}`}
      onTap={review}
    />
  )
}

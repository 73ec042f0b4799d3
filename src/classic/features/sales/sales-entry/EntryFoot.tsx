/*
 * Draws the bar under the entry: progress and the way to the review, or a button to send again
 * once a sending has begun. Both ways end in a boolean, and only true calls onSent, so an
 * abandoned review leaves the screen open.
 */
import { observer } from 'mobx-react-lite'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { useWritten } from '#kit/forms/SureForm.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SaleEntryState } from './SaleEntryState.ts'
import { reviewSale, sendSale } from './submitSale.tsx'
import { saleEntryTexts } from './texts/index.ts'

interface Props {
  state: SaleEntryState
  shopName: string
  onSent: () => void
  /** The books have it already. */
  onThere: () => void
}

/** How far one has come, then the way on. Apart from the list, which would else be drawn anew with each digit. */
export const EntryFoot = observer(function EntryFoot({ state, shopName, onSent, onThere }: Props) {
  const app = useApp()
  const t = useTexts(saleEntryTexts)
  const { send } = useTexts(commonTexts)
  const { saving } = state.sale
  useWritten(saving, onThere)
  const { enteredCount: done } = state
  const total = state.visible.length
  const end = (isSent: boolean) => isSent && onSent()
  const review = async () => end(await reviewSale(app, state, shopName))
  // Once a sending is under way or has failed, the same sale is offered again without a review. A
  // refused one that has been changed since is the exception: it goes back through the review.
  if (saving.state !== 'idle' && !(saving.state === 'refused' && state.isChanged)) {
    const again = async () => end(await sendSale(app, state))
    return (
      <PageFoot>
        <SureButton of={saving} label={send} testId="sale-again" onSave={again} />
      </PageFoot>
    )
  }
  // An empty list, 0 of 0, doesn't count as done.
  const isDone = total > 0 && done === total
  // Makes room for the list while scrolling, but a complete entry keeps its bar in view.
  if (state.isScrolledDown && !isDone) return null
  return (
    <BottomActionBar
      label={t.review}
      testId="sale-review"
      onTap={state.step ? undefined : review}
      done={done}
      total={total}
      progressLabel={isDone ? undefined : `${done}/${total}`}
      hint={total > 0 ? t.zeroIfUnsold : undefined}
    />
  )
})

/*
 * Draws the page on which the rows of a bill are checked, and ties the entry's state to a
 * `PurchaseReview` that the body works on.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { Page } from '#kit/layout/Page.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'
import { PurchaseReview } from './review/PurchaseReview.ts'
import { ReviewBody } from './review/ReviewBody.tsx'
import type { PurchaseEnd } from './screens.ts'

interface Props {
  state: PurchaseEntryState
  /** The page's bar. */
  top: ReactNode
  close: (end?: PurchaseEnd) => void
}

/** The rows that were read, to be checked. */
export const ReviewPhase = observer(function ReviewPhase({ state, top }: Props) {
  const app = useApp()
  // Built once and kept across redraws, since a new one each time would lose what was done in the
  // review. Another `state` prop isn't picked up while this stays mounted.
  const [review] = useState(() => new PurchaseReview(app, state))
  return (
    <Page look="older" ownScroll top={top} testId="ai-purchase">
      <ReviewBody review={review} />
    </Page>
  )
})

import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SureDoubt } from '#kit/forms/SureDoubt.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { endReview } from './endReview.ts'
import { ProductList, SaveBar } from './ProductList.tsx'
import { RegisterView } from './RegisterView.tsx'
import type { ReviewState } from './ReviewState.ts'

interface Props {
  /** The page's bar. */
  top: ReactNode
  state: StockSetupState
  review: ReviewState
  close: (isSet?: true) => void
}

/** What both views of the rows need to end the review. */
export interface ReviewEnd {
  /** Our team gets the rows instead of the books. */
  readonly isForTeam: boolean
  readonly busy: boolean
  /** In place of the button, as long as nobody knows whether it has arrived. */
  readonly doubt: ReactNode
  readonly onSave: () => unknown
  /** Back to the photos. */
  readonly onRetry: () => void
}

/** The rows that were read, as the register has them or product by product. */
export const ReviewStep = observer(function ReviewStep({ top, state, review, close }: Props) {
  const app = useApp()
  const { overwriteExplained } = useTexts(stockSetupTexts)
  useEffect(() => review.start(), [review])
  const { saving } = review.entry
  const isForTeam = state.upload !== undefined
  const onSave = () => endReview(app, state, review, close)
  const end: ReviewEnd = {
    isForTeam,
    busy: saving.state === 'saving' || state.sending.busy || review.pricing.busy,
    doubt: saving.state === 'unknown' && (
      <SureDoubt of={saving} look="older" ifThere={overwriteExplained} onSave={onSave} />
    ),
    onSave,
    onRetry: state.leaveReview,
  }
  const { isRegisterView } = review
  const saveBar = !isRegisterView && <SaveBar review={review} end={end} />
  return (
    <Page work={review.work} ownScroll top={top} bottom={saveBar} testId="ai-stock-review">
      {isRegisterView ? <RegisterView review={review} end={end} /> : <ProductList review={review} />}
    </Page>
  )
})

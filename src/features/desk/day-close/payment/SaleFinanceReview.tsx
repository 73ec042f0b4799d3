/*
 * Draws the page on which a sale's payment is taken into the accounts, and leaves the work to a
 * PaymentWay. The page reads the review's saved step, its run and whether acting is possible, and
 * as an observer it redraws when they change. Until a step is loaded there is a load button; after
 * that a single button moves the walk on, its label following the stage.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { readIsoDay } from '#core/time/businessDay.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SaleFinanceInput } from '../doors.ts'
import { PaymentWay } from './PaymentWay.tsx'
import { saleFinanceTexts } from './texts/index.ts'

/** The payment of a closed sale, taken into the accounts in two confirmed steps. */
export default observer(function SaleFinanceReview({ close, ...input }: ScreenProps<SaleFinanceInput>) {
  const app = useApp()
  const t = useTexts(saleFinanceTexts)
  const { processing } = useTexts(commonTexts)
  const { notKnownYet } = useTexts(formTexts)
  const dates = useTexts(dateTexts)
  const isOnTop = useIsOnTop()
  // Made once and kept across renders, so the walk isn't lost; input that changes later doesn't
  // reach it.
  const [way] = useState(() => new PaymentWay(app, input, isOnTop))
  const { saved, run, canAct } = way.review
  const { failure } = run
  // The assertion relies on the caller passing a valid ISO day.
  const day = readIsoDay(input.businessDay)!
  const stage = saved?.stage
  // Both pending stages fall through to the retry wording. So does settled, but the button below
  // uses the title for it.
  const advanceWord = stage === 'ready' ? t.enroll : stage === 'enrolled' ? t.settle : t.retry
  // Then only the same step can be sent again, and there is nothing to load.
  const isAnswerLost = failure === 'unavailable' && (stage === 'enroll_pending' || stage === 'settle_pending')
  // Without canAct the buttons stay visible but lose their handler. Pending stages get no status
  // line, and a failure shows its code along with a hint.
  return (
    <ReviewPage title={t.title} shopId={input.shopId} onBack={close}>
      <p>{formatDayMonthYear(dates, day)}</p>
      <V2FormHint text={t.warning} />
      {run.busy && <ReviewStatus text={processing} busy />}
      {failure && (
        <div>
          <ReviewStatus text={failure} tone="bad" testId="sale-finance-error" />
          <V2FormHint text={isAnswerLost ? notKnownYet : app.get(Bhasha).configText(`correction.${failure}`)} />
        </div>
      )}
      {(stage === 'ready' || stage === 'enrolled' || stage === 'settled') && (
        <ReviewStatus text={t[stage]} tone={stage === 'settled' ? 'good' : undefined} testId="sale-finance-status" />
      )}
      {!saved && <V2Button outlined label={t.load} testId="sale-finance-load" onTap={canAct ? way.load : undefined} />}
      {saved && (
        <V2Button
          label={stage === 'settled' ? t.title : advanceWord}
          testId={stage === 'settled' ? 'sale-finance-continue' : 'sale-finance-advance'}
          onTap={canAct ? way.goOn : undefined}
        />
      )}
    </ReviewPage>
  )
})

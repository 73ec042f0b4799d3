import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { readIsoDay } from '#core/time/businessDay.ts'
import { SavedReview } from '#data/desk/corrections/SavedReview.ts'
import { SaleFinanceClient } from '#data/desk/day-close/SaleFinanceClient.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SaleFinanceInput } from '../doors.ts'
import { saleFinanceTexts } from './texts/index.ts'

/** The payment of a closed sale, taken into the accounts in two confirmed steps. */
export default observer(function SaleFinanceReview({ close, onContinue, ...opening }: ScreenProps<SaleFinanceInput>) {
  const app = useApp()
  const t = useTexts(saleFinanceTexts)
  const { cancel, processing } = useTexts(commonTexts)
  const { notKnownYet } = useTexts(formTexts)
  const dates = useTexts(dateTexts)
  const [state] = useState(() => {
    const { stillCurrent } = opening
    const open = () => SaleFinanceClient.open(app, opening)
    return new SavedReview(app, { stillCurrent, open, confirm: (client) => client.advance() })
  })
  const { saved, run, canAct } = state
  const { failure } = run
  const day = readIsoDay(opening.businessDay)!
  const stage = saved?.stage
  const advanceWord = stage === 'ready' ? t.enroll : stage === 'enrolled' ? t.settle : t.retry
  // Then only the same step can be sent again, and there is nothing to load.
  const isAnswerLost = failure === 'unavailable' && (stage === 'enroll_pending' || stage === 'settle_pending')

  const ask = async () => {
    const isSure = await confirm({ title: t.confirm, text: t.warning, yes: t.ok, no: cancel, yesTestId: 'finance-yes' })
    if (isSure && state.canAct && state.saved?.stage === stage) await state.confirm()
  }
  return (
    <ReviewPage title={t.title} shopId={opening.shopId} onBack={() => close()}>
      <p>{`${formatDayMonthYear(dates, day)} · ${opening.manifestId}`}</p>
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
      {saved && stage === 'settled' && (
        <V2Button label={t.title} testId="sale-finance-continue" onTap={canAct ? () => onContinue(saved) : undefined} />
      )}
      {!saved && (
        <V2Button outlined label={t.load} testId="sale-finance-load" onTap={canAct ? state.load : undefined} />
      )}
      {saved && stage !== 'settled' && (
        <V2Button label={advanceWord} testId="sale-finance-advance" onTap={canAct ? ask : undefined} />
      )}
    </ReviewPage>
  )
})

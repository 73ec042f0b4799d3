import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { eligible } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { correctionNoticeTexts } from '#data/desk/corrections/notices/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { ReviewPicture } from '#kit/photos/ReviewPicture.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { cashExpenseTexts } from '../cash-expense/texts/index.ts'
import { cashExpenseReview, type DaySourceReviewed } from '../doors.ts'
import { Figure } from '../Figure.tsx'
import styles from '../review.module.css'
import { DaySourceReview } from './DaySourceReview.ts'

type Props = ScreenProps<DaySourceReviewed>

const DONE = ['published', 'routed_to_desk', 'confirmed']

/** A figure of the day beside the photo that shall prove it. */
export default observer(function CorrectionDaySourceReview({ close, ...opened }: Props) {
  const app = useApp()
  const t = useTexts(daySourceTexts)
  const figures = useTexts(correctionNoticeTexts)
  const [review] = useState(() => new DaySourceReview(app, opened))
  const { view, loaded, answered, next, run, status } = review
  const { groupId, shopId, source, openMessage } = opened
  const binding = 'binding' in source ? source.binding : undefined
  const isCurrent = review.stillCurrent()
  return (
    <ReviewPage title={t.title} shopId={shopId} onBack={() => close()}>
      <V2FormHint text={t.scope} />
      {isCurrent && view && (
        <>
          <p className={styles.what}>
            {view.target.businessDay} · {figures[view.target.field]}
          </p>
          <Figure label={t.recorded} figure={view.amount.toFixed(2)} testId="day-source-recorded" />
        </>
      )}
      {isCurrent && binding && <Figure label={t.answer} figure={binding.replyText} testId="day-source-human-answer" />}
      {isCurrent && loaded && (
        <ReviewPicture
          picture={loaded.photo}
          label={t.title}
          broken={t.unavailable}
          testId="day-source-photo"
          onSeen={review.seePhoto}
          onBroken={review.losePhoto}
        />
      )}
      <ReviewStatus
        text={t[status]}
        busy={run.busy}
        tone={DONE.includes(status) ? 'good' : undefined}
        testId="day-source-status"
      />
      {next && (
        <V2Button
          label={t[next]}
          outlined={next === 'reload'}
          testId={`day-source-${next}`}
          onTap={run.busy ? undefined : next === 'reload' ? review.load : review.act}
        />
      )}
      {isCurrent && binding && view && eligible(binding, view) && (
        <ExpenseButton
          isBusy={run.busy}
          onTap={async () => {
            const stillCurrent = () => review.stillCurrent() && review.view === view
            const end = await open(cashExpenseReview, { groupId, shopId, binding, view, stillCurrent })
            if (end === 'outdated') await review.load()
          }}
        />
      )}
      {isCurrent && openMessage && answered && status === 'published' && (
        <V2Button
          outlined
          label={t.reply}
          testId="day-source-return-reply"
          onTap={run.busy ? undefined : () => openMessage(answered)}
        />
      )}
    </ReviewPage>
  )
})

function ExpenseButton({ isBusy, onTap }: { isBusy: boolean; onTap: () => unknown }) {
  const { title } = useTexts(cashExpenseTexts)
  return <V2Button outlined label={title} testId="day-source-record-cash-expense" onTap={isBusy ? undefined : onTap} />
}

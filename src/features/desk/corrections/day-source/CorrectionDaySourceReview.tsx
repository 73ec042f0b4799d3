/*
 * Shows recorded figures of a day beside the photo for them and lets the user confirm his answer
 * or ask for a review. `DaySourceReview` loads figures and photo and carries out the steps; the
 * page turns its state into one set of buttons at the foot. Confirming opens up only once the
 * photo has been seen. A night's expenses may then lead on to the cash expense page, and with
 * `leadsOn` the page closes by itself with the views when nothing is left.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatPaise, formatPaiseRupees } from '#core/money/amountText.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { readTypedPaise } from '#core/money/typedAmount.ts'
import { eligible } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import { cashExpenseTexts } from '#data/desk/corrections/cashExpense/texts/index.ts'
import type { CorrectionDayView } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { correctionNoticeTexts } from '#data/desk/corrections/notices/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { ReviewPicture } from '#kit/photos/ReviewPicture.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { cashExpenseReview, type DaySourceEnd, type DaySourceReviewed } from '../doors.ts'
import { Figure } from '../Figure.tsx'
import styles from '../review.module.css'
import { DaySourceReview } from './DaySourceReview.ts'

type Props = ScreenProps<DaySourceReviewed, DaySourceEnd>

/** Figures of the day beside the photo that shall prove them. */
export default observer(function CorrectionDaySourceReview({ close, ...opened }: Props) {
  const app = useApp()
  const t = useTexts(daySourceTexts)
  const dates = useTexts(dateTexts)
  const figures = useTexts(correctionNoticeTexts)
  // Made once for the page: the constructor starts loading, so a new review at each render would
  // fetch everything again.
  const [review] = useState(() => new DaySourceReview(app, opened))
  const { views, loaded, answered, otherwise, next, run, status, isDone } = review
  // An answer in the chat brings exactly one view; the user's own photo may bring several, one for
  // each target.
  const [view, ...others] = views
  const { groupId, shopId, source, openMessage, leadsOn } = opened
  // Undefined when he came with his own photo: then there is no reply to compare, and no expense
  // can follow.
  const binding = 'binding' in source ? source.binding : undefined
  const isCurrent = review.stillCurrent()
  // `isPaid` is found out while loading, so whoever has settled this night before isn't asked
  // about his cash again.
  const isExpense =
    isCurrent && !loaded?.isPaid && binding !== undefined && view !== undefined && eligible(binding, view)
  // An open question about the cash holds the page, although the figure itself is done.
  const isEnd = Boolean(leadsOn) && !isExpense && isDone
  // biome-ignore lint/correctness/useExhaustiveDependencies: once
  useEffect(() => {
    if (isEnd) close(views)
  }, [isEnd])

  const openExpense = async () => {
    if (!binding || !view) return
    // Compares the very object: a reload or a new answer from the server puts another view in its
    // place, and the expense page then no longer counts as current.
    const stillCurrent = () => review.stillCurrent() && review.views[0] === view
    const booked = await open(cashExpenseReview, { groupId, shopId, binding, view, stillCurrent, leadsOn })
    // Loading forgets the answers and the photo, so he has to see the photo again before the next
    // step. Without a result from the expense page, this one stays as it is.
    if (booked === 'outdated') await review.load()
    if (booked === 'done') close(views)
  }
  const sayNotFromCash = async () => {
    // Waits until the phone has kept the answer. A failure there is only logged, so the page
    // closes either way.
    await review.sayNotFromCash()
    close(views)
  }
  const saysOther = (answer: string, { amount, target }: CorrectionDayView) => {
    // The reply is read in paise while the record is in rupees, so each goes through its own
    // formatter. "450" against a record of 500 is told as two sums; a reply that can't be read as
    // an amount is shown in his own words.
    const paise = readTypedPaise(answer)
    const says = target.recordKind === 'night' ? t.nightSays : t.recordSays
    return says(paise === undefined ? answer.trim() : formatPaise(paise), formatPaiseRupees(amount))
  }
  // While a step runs, a button stays in sight but has no tap.
  const tap = (work: () => unknown) => (run.busy ? undefined : work)
  // The order decides: the next step comes first, then an answer that differs from the record,
  // then the cash, then the way back to the question. `next` is undefined once `otherwise` is set,
  // so a refused answer can't be confirmed again. Only a night also offers its form, and the way
  // back needs a question published just now.
  const buttons = next ? (
    <V2Button
      label={t[next]}
      outlined={next === 'reload'}
      testId={`day-source-${next}`}
      onTap={tap(next === 'reload' ? review.load : review.act)}
    />
  ) : otherwise ? (
    <>
      <V2Button label={t.reply} testId="day-source-answer-again" onTap={() => close('answerAgain')} />
      {otherwise.target.recordKind === 'night' && (
        <V2Button outlined label={t.nightForm} testId="day-source-night-form" onTap={() => close('nightForm')} />
      )}
    </>
  ) : isExpense ? (
    <PaidFromCash
      amount={view.amount}
      onExpense={tap(openExpense)}
      onOther={leadsOn ? tap(sayNotFromCash) : undefined}
    />
  ) : isCurrent && openMessage && answered[0] && status === 'published' ? (
    <V2Button outlined label={t.reply} testId="day-source-return-reply" onTap={tap(() => openMessage(answered[0]!))} />
  ) : undefined
  // The key changes with the step, so React mounts the buttons anew instead of turning one into
  // the next. A single figure has its name beside the date; several get a row each under the day
  // of the first. The picture reports with its own blob, and the review ignores reports about a
  // photo it no longer holds. `t[status]` needs a text for each status and each failure code.
  return (
    <ReviewPage
      title={t.title}
      shopId={shopId}
      onBack={close}
      foot={
        buttons && (
          <div key={next ?? status} className={styles.decision}>
            {buttons}
          </div>
        )
      }
    >
      <V2FormHint text={t.scope} />
      {leadsOn && !binding && <strong className={styles.heading}>{t.doesItShow}</strong>}
      {isCurrent && view && (
        <>
          <p className={shared.soft}>
            {formatDayMonthYear(dates, view.target.businessDay)}
            {others.length === 0 && ` · ${figures[view.target.field]}`}
          </p>
          {others.length === 0 ? (
            <Figure label={t.recorded} figure={formatRupees(view.amount)} testId="day-source-recorded" />
          ) : (
            <div>
              {views.map(({ target, amount }) => (
                <Figure
                  key={target.field}
                  label={figures[target.field]}
                  figure={formatRupees(amount)}
                  testId={`day-source-recorded-${target.field}`}
                />
              ))}
            </div>
          )}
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
        text={binding && otherwise ? saysOther(binding.replyText, otherwise) : t[status]}
        busy={run.busy}
        tone={isDone ? 'good' : undefined}
        testId="day-source-status"
      />
    </ReviewPage>
  )
})

interface PaidProps {
  /**
   * In rupees, as the view has it.
   */
  amount: number
  onExpense: (() => unknown) | undefined
  /** It wasn't paid from his cash, and something else follows. */
  onOther: (() => unknown) | undefined
}

/** A night's proven expenses leave his cash now: unless he says otherwise, the books would have too much of it. */
function PaidFromCash({ amount, onExpense, onOther }: PaidProps) {
  const t = useTexts(daySourceTexts)
  // The button bears the title of the page that it opens.
  const { title } = useTexts(cashExpenseTexts)
  // With a second choice, the expense is the solid button and thus the expected answer; alone, it
  // is outlined.
  return (
    <>
      <p className={styles.paid}>
        {t.paidFromCash} <strong className={styles.figure}>{formatPaiseRupees(amount)}</strong>
      </p>
      <V2Button outlined={!onOther} label={title} testId="day-source-record-cash-expense" onTap={onExpense} />
      {onOther && <V2Button outlined label={t.notFromCash} testId="day-source-not-from-cash" onTap={onOther} />}
    </>
  )
}

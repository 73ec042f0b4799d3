/*
 * Lets the user confirm a saved reply about the date of a sale sheet. A SavedReview, made once for
 * the screen, opens the client and holds the step reached, and that step decides what the page
 * offers: loading while nothing is saved, confirming while the stage is short of 'confirmed', and
 * after that the result with whatever is still pending. A dialog that repeats the date stands
 * before each confirmation.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SavedReview } from '#data/desk/corrections/SavedReview.ts'
import {
  SaleDateConfirmationClient,
  type SaleDateStep,
} from '#data/desk/corrections/saleDate/SaleDateConfirmationClient.ts'
import type { SaleDateReplyBinding } from '#data/desk/questions/saleDateBinding.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { Reviewed } from '../doors.ts'
import styles from '../review.module.css'
import { holdReviewTexts } from './holdReviewTexts.ts'
import { saleDateTexts } from './texts/index.ts'

type Props = ScreenProps<Reviewed<SaleDateReplyBinding>>

/** The date that somebody has answered for a page, what was read on it, and what becomes of it. */
export default observer(function SaleDateConfirmationReview({ close, ...opened }: Props) {
  const app = useApp()
  const t = useTexts(saleDateTexts)
  const dates = useTexts(dateTexts)
  const { processing } = useTexts(commonTexts)
  // Kept in state so that one review, and the step saved in it, lasts as long as the screen. It
  // takes the binding and stillCurrent of the first render; later props don't reach it.
  const [review] = useState(() => {
    const { binding, stillCurrent } = opened
    const open = () => SaleDateConfirmationClient.open(app, binding, stillCurrent)
    return new SavedReview(app, { stillCurrent, open, confirm: (client) => client.confirm() })
  })
  const { saved, run, canAct } = review
  const { date } = opened.binding
  // The texts have no entry for 'forbidden', so it is told as 'changed', which asks to reopen the
  // current reply. The other failure codes serve directly as text keys.
  const failure = run.failure === 'forbidden' ? 'changed' : run.failure
  const ask = async () => {
    const text = (
      <>
        <strong>{formatDayMonthYear(dates, date)}</strong>
        <br />
        {t.originalScope}
      </>
    )
    const isSure = await confirm({ title: t.ask, text, yes: t.ok, yesTestId: 'sale-date-yes' })
    // Read from the review again and not from the value taken at render: it may have changed while
    // the dialog stood open.
    if (isSure && review.canAct) await review.confirm()
  }
  // At the stage 'confirm_pending' the button is only labelled as a retry. It asks the same
  // question and calls the same confirm for the same reply.
  return (
    <ReviewPage title={t.title} onBack={close}>
      <div>
        <p className={styles.answer}>{date}</p>
        <p className={shared.soft}>{formatDayMonthYear(dates, date)}</p>
      </div>
      <V2FormHint text={t.scope} />
      {saved && (
        <p>
          {t.original}: {String(saved.preview.original_ocr_date ?? '')}
        </p>
      )}
      {run.busy && <ReviewStatus text={processing} busy />}
      {failure && <ReviewStatus text={t[failure]} tone="bad" testId="sale-date-error" />}
      {saved?.stage === 'confirmed' && <Result step={saved} />}
      {!saved && <V2Button outlined label={t.load} testId="sale-date-load" onTap={canAct ? review.load : undefined} />}
      {saved && saved.stage !== 'confirmed' && (
        <V2Button
          label={saved.stage === 'confirm_pending' ? t.retry : t.confirm}
          testId="sale-date-confirm"
          onTap={canAct ? ask : undefined}
        />
      )}
    </ReviewPage>
  )
})

/**
 * A step may come without a receipt. The empty default then leads to the held text and no list.
 */
function Result({ step: { receipt = {} } }: { step: SaleDateStep }) {
  const t = useTexts(saleDateTexts)
  // Only this exact state counts as completed. Any other, a missing or unknown one included, shows
  // the held text.
  const isCompleted = receipt.state === 'date_confirmed_original_guarded_recheck_completed'
  // Independent of isCompleted: holds that a receipt lists are shown beside the completed text
  // too.
  const pending = holdReviewTexts(t, receipt.holds)
  return (
    <>
      <ReviewStatus
        text={isCompleted ? t.completed : t.heldResult}
        tone={isCompleted ? 'good' : undefined}
        testId="sale-date-result"
      />
      {pending.length > 0 && (
        <section>
          <h2 className={styles.heading}>{t.holds}</h2>
          <ul className={styles.pending}>
            {pending.map((text) => (
              <li key={text}>{text}</li>
            ))}
          </ul>
        </section>
      )}
    </>
  )
}

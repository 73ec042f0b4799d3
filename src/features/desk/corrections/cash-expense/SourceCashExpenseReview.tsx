/*
 * Records a night's proven expenses against the user's cash, on a page drawn from one
 * `CashExpenseReview` that holds its state. The user picks a category, confirms that it was paid
 * in cash and records; a saved attempt skips the pick. If the books hold only a part, the page
 * offers the expense sheet for the rest instead. With `leadsOn` it closes by itself with 'done'
 * once the sum is whole, while a reading that has changed goes back to the opener as 'outdated'.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import { cashExpenseTexts } from '#data/desk/corrections/cashExpense/texts/index.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { expenseSheet } from '#features/money/expenses/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { ChoiceField } from '#kit/controls/ChoiceField.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { CashExpenseReviewed } from '../doors.ts'
import styles from '../review.module.css'
import { CashExpenseReview } from './CashExpenseReview.ts'

type Props = ScreenProps<CashExpenseReviewed, 'outdated' | 'done'>

/** Takes a night's proven expenses out of the user's cash, once he has said what they were for. */
export default observer(function SourceCashExpenseReview({ close, ...opened }: Props) {
  const app = useApp()
  const t = useTexts(cashExpenseTexts)
  const dates = useTexts(dateTexts)
  const { processing } = useTexts(commonTexts)
  const { goOn } = useTexts(daySourceTexts)
  // The initializer runs for the first render only, so one review lives as long as the page and
  // keeps the props it was opened with.
  const [review] = useState(() => new CashExpenseReview(app, opened))
  const { loaded, attempt, run, rest, isWhole, isTooMuch, isLeft, noCategory } = review
  const { shopId, view, leadsOn } = opened
  // Called while rendering, so that an observable change in it redraws the page; the parts that
  // ask for `isCurrent` then disappear.
  const isCurrent = review.stillCurrent()
  const isOutdated = run.failure === 'changed'
  // Only an attempt that ended as 'booked' may claim the recording; otherwise the words say that
  // the night is in the books already.
  const told = attempt?.end === 'booked' ? t.recorded : t.elsewhere
  // Too much in the books holds the page open even if it leads on: the user sees both sums and
  // taps on himself. Without `leadsOn`, a whole sum stays here as a status.
  const isEnd = leadsOn && isCurrent && isWhole && !isTooMuch
  const writeRest = async () => {
    const shopName = app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? ''
    // The rest is written for the night's business day, not for the day on which somebody types
    // it.
    const day = view.target.businessDay
    // Answers the amount written, 'unsure' or nothing, and nothing leaves the review as it is.
    // With a rest of 120, an end of 120 or 150 settles the night, while 80 or 'unsure' loads it
    // again.
    const end = await open(expenseSheet, { shopId, shopName, rest: { amount: rest, day } })
    // What may be there, or only in part, he is asked about.
    if (end) await (end === 'unsure' || end < rest ? review.load() : review.settle())
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each
  useEffect(() => {
    // Closes without a result: the opener sees neither 'outdated' nor 'done' and stays where it
    // is.
    if (isLeft) close()
    if (!isEnd) return
    // A sum that was whole without any attempt ends the page without a word.
    if (attempt) snack(told, { tone: 'success' })
    close('done')
  }, [isLeft, isEnd])
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each sum
  useEffect(() => {
    // Opens the sheet unasked once a rest is known, and again only when the rest changes to
    // another sum above 0. If he closes it without writing, the button below brings it back.
    if (rest > 0) void writeRest()
  }, [rest])
  // A rest above 0 takes the place of the choice, so that the whole sum isn't offered beside its
  // part. With 500 proven and a rest of 120, the status tells of 380 out of 500. After 'changed',
  // the reload button closes the page, because `view` was handed in and the opener has to fetch a
  // newer one.
  return (
    <ReviewPage title={t.title} shopId={shopId} onBack={close}>
      <p className={shared.soft}>{t.source}</p>
      <p data-testid="source-expense-amount">
        {formatDayMonthYear(dates, view.target.businessDay)} ·{' '}
        <strong className={styles.figure}>{formatRupees(review.amount)}</strong>
      </p>
      <V2FormHint text={t.scope} />
      {run.busy && <ReviewStatus text={processing} busy />}
      {isCurrent && rest > 0 && (
        <>
          <ReviewStatus
            text={t.partly(formatPaiseRupees(sumRupees([view.amount, -rest])), formatPaiseRupees(view.amount))}
            testId="source-expense-partly"
          />
          <V2Button
            label={t.writeRest(formatPaiseRupees(rest))}
            testId="source-expense-rest"
            onTap={run.busy ? undefined : writeRest}
          />
        </>
      )}
      {isCurrent && isTooMuch && (
        <ReviewStatus
          text={t.tooMuch(formatPaiseRupees(review.amount), formatPaiseRupees(view.amount))}
          tone="bad"
          testId="source-expense-too-much"
        />
      )}
      {isCurrent && isWhole && !isTooMuch && <ReviewStatus text={told} tone="good" testId="source-expense-recorded" />}
      {isCurrent && !run.busy && review.wasNotRecorded && (
        <ReviewStatus text={t.not_recorded} testId="source-expense-free" />
      )}
      {isCurrent && loaded && !isWhole && rest === 0 && <Choice review={review} />}
      {isCurrent && isTooMuch && leadsOn && (
        <V2Button label={goOn} testId="source-expense-go-on" onTap={() => close('done')} />
      )}
      {run.failure && <Trouble of={noCategory} />}
      {run.failure && (isOutdated || !loaded) && (
        <V2Button
          outlined
          label={t.reload}
          testId="source-expense-reload"
          onTap={() => (isOutdated ? close('outdated') : review.load())}
        />
      )}
    </ReviewPage>
  )
})

function Trouble({ of: noCategory }: { of: CashExpenseReview['noCategory'] }) {
  const t = useTexts(cashExpenseTexts)
  const { headNotCreated } = useTexts(expenseTexts)
  // A missing category has two wordings, chosen by its code. Without one, `why` stays undefined
  // and the general error steps in.
  const why = noCategory && (noCategory.code === 'no_category' ? headNotCreated : t.no_categories)
  return <ReviewStatus text={why ?? t.error} tone="bad" testId="source-expense-error" />
}

/** What it was for, and that it was paid in cash. */
const Choice = observer(function Choice({ review }: { review: CashExpenseReview }) {
  const t = useTexts(cashExpenseTexts)
  const expenses = useTexts(expenseTexts)
  const { attempt, head, run, categories } = review
  // A saved attempt shows its category as plain text, since the repeat is for that same expense.
  // The cash tick and the button wait for an attempt or a picked head, and the button has no tap
  // until `canRecord` holds.
  return (
    <>
      {attempt ? (
        <p>
          {t.saved_category}: <strong>{headNameFor(attempt.category.name, expenses)}</strong>
        </p>
      ) : (
        <ChoiceField
          look="outlined"
          label={t.category}
          value={head?.key ?? ''}
          items={categories.heads.map((one) => ({
            value: one.key,
            label: one.label,
            testId: `source-expense-category-${one.key}`,
          }))}
          onPick={(key) => {
            // The field hands back a key alone, so the head is looked up among those offered.
            const picked = categories.heads.find((one) => one.key === key)
            // An unknown key is ignored, and so is a pick while a step runs: the category must not
            // change under it.
            if (picked && !run.busy) review.choose(picked)
          }}
        />
      )}
      {(attempt || head) && (
        <>
          <CheckRow
            checked={review.isCashConfirmed}
            disabled={run.busy}
            testId="source-expense-cash"
            onChange={review.confirmCash}
          >
            {t.cash}
          </CheckRow>
          <V2Button
            label={attempt ? t.recover : t.consume}
            testId="source-expense-consume"
            onTap={review.canRecord ? review.record : undefined}
          />
        </>
      )}
    </>
  )
})

import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { expenseSheet } from '#features/money/expenses/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { CheckRow } from '#kit/controls/CheckRow.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { V2FormHint } from '#kit/layout/FormText.tsx'
import { ReviewPage, ReviewStatus } from '#kit/layout/ReviewPage.tsx'
import { pick } from '#kit/pick/pick.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { CashExpenseReviewed } from '../doors.ts'
import styles from '../review.module.css'
import { askAboutWritten, toldOf } from './askAboutWritten.ts'
import { CashExpenseReview } from './CashExpenseReview.ts'
import { cashExpenseTexts } from './texts/index.ts'

type Props = ScreenProps<CashExpenseReviewed, 'outdated' | 'done'>

/** Takes a night's proven expenses out of the user's cash, once he has said what they were for. */
export default observer(function SourceCashExpenseReview({ close, ...opened }: Props) {
  const app = useApp()
  const t = useTexts(cashExpenseTexts)
  const dates = useTexts(dateTexts)
  const { processing } = useTexts(commonTexts)
  const { goOn } = useTexts(daySourceTexts)
  const [review] = useState(() => new CashExpenseReview(app, opened))
  const { loaded, attempt, run, wasNotRecorded } = review
  const { shopId, view, leadsOn } = opened
  const missing = loaded?.missing ?? 0
  const ofNight = loaded?.ofNight ?? []
  const isCurrent = review.stillCurrent()
  const isOutdated = run.failure === 'changed'
  const end = () => close(leadsOn ? 'done' : undefined)
  const writeRest = async (amount: number) => {
    const shopName = app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? ''
    const rest = { amount, day: view.target.businessDay }
    if (!(await open(expenseSheet, { shopId, shopName, rest }))) return
    // An older expense may have come back in its place. Where nobody can say, the page would offer the same amount again.
    if ((await review.isWhole()) !== false) end()
  }
  const isInBooks = attempt?.end === 'booked' || attempt?.end === 'elsewhere'
  return (
    <ReviewPage title={t.title} shopId={shopId} onBack={close}>
      <p className={shared.soft}>{t.source}</p>
      <p data-testid="source-expense-amount">
        {formatDayMonthYear(dates, view.target.businessDay)} ·{' '}
        <strong className={styles.figure}>{formatRupees(review.amount)}</strong>
      </p>
      <V2FormHint text={t.scope} />
      {run.busy && <ReviewStatus text={processing} busy />}
      {isCurrent && missing > 0 && (
        <>
          <ReviewStatus
            text={t.partly(formatPaiseRupees(review.amount - missing), formatPaiseRupees(review.amount))}
            testId="source-expense-partly"
          />
          <V2Button
            label={t.writeRest(formatPaiseRupees(missing))}
            testId="source-expense-rest"
            onTap={run.busy ? undefined : () => writeRest(missing)}
          />
        </>
      )}
      {isCurrent && review.isTooMuch && (
        <ReviewStatus
          text={t.tooMuch(formatPaiseRupees(review.amount), formatPaiseRupees(view.amount))}
          tone="bad"
          testId="source-expense-too-much"
        />
      )}
      {isCurrent && missing === 0 && !review.isTooMuch && attempt?.end === 'booked' && (
        <ReviewStatus text={t.recorded} tone="good" testId="source-expense-recorded" />
      )}
      {isCurrent && ofNight.length > 1 && <Written of={ofNight} />}
      {isCurrent && attempt?.end === 'elsewhere' && (
        <ReviewStatus text={t.elsewhere} testId="source-expense-elsewhere" />
      )}
      {isCurrent && !run.busy && wasNotRecorded && <ReviewStatus text={t.not_recorded} testId="source-expense-free" />}
      {isCurrent && (!attempt || attempt.end === 'unknown') && (
        <Choice review={review} onRest={writeRest} close={end} />
      )}
      {isCurrent && isInBooks && leadsOn && (
        <V2Button outlined={missing > 0} label={goOn} testId="source-expense-go-on" onTap={end} />
      )}
      {run.failure && <ReviewStatus text={t.error} tone="bad" testId="source-expense-error" />}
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

/** What makes up a night that was corrected to more: he sees whether a colleague's is none of it. */
const Written = observer(function Written({ of }: { of: readonly Expense[] }) {
  const { there, lines } = toldOf(useApp(), of)
  return <V2FormHint text={`${there} ${lines.join(', ')}`} />
})

interface ChoiceProps {
  review: CashExpenseReview
  onRest: (amount: number) => Promise<void>
  close: () => void
}

const Choice = observer(function Choice({ review, onRest, close }: ChoiceProps) {
  const app = useApp()
  const t = useTexts(cashExpenseTexts)
  const expenses = useTexts(expenseTexts)
  const { loaded, attempt, category, run } = review
  const categories = loaded?.categories ?? []
  const choose = async () => {
    const picked = await pick({
      title: t.category,
      items: categories,
      row: ({ id, name }) => ({ title: headNameFor(name, expenses), testId: `source-expense-category-${id}` }),
      keyOf: ({ id }) => id,
      isSelected: ({ id }) => id === category?.id,
    })
    if (picked?.item) review.choose(picked.item)
  }
  const record = async () => {
    const end = await review.record((written, missing) => askAboutWritten(app, written, missing))
    if (end === 'same') close()
    else if (end) await onRest(end)
  }
  return (
    <>
      {attempt && (
        <p>
          {t.saved_category}: <strong>{headNameFor(attempt.category.name, expenses)}</strong>
        </p>
      )}
      {!attempt && categories.length > 0 && (
        <PickField
          label={t.category}
          value={category && headNameFor(category.name, expenses)}
          hint={expenses.chooseWhatFor}
          testId="source-expense-category"
          onTap={run.busy ? undefined : choose}
        />
      )}
      {!attempt && categories.length === 0 && !loaded?.missing && !run.busy && run.failure !== 'changed' && (
        <p>{t.no_categories}</p>
      )}
      {category && (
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
            onTap={review.canRecord ? record : undefined}
          />
        </>
      )}
    </>
  )
})

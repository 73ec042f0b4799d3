/*
 * Sums up the payment, the expenses, the notes and the warnings of the reading for the last step,
 * each on a card of its own. It only reads: amounts and totals come from the state, and the
 * warnings from the validation that came with the result. The payment card is there in any case,
 * while the others appear only when they have something to say.
 */
import { observer } from 'mobx-react-lite'
import { formatExactRupees } from '#core/money/rupees.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { expenseName } from '#data/money/expenses/headings/headingName.ts'
import { headingTexts } from '#data/money/expenses/headings/texts/index.ts'
import { hasValidationIssues } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import styles from './confirm.module.css'

/** How it was paid, and what else is to be known before it is booked. */
export const Summaries = observer(function Summaries({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const names = useTexts(headingTexts)
  // Needed to turn the heading name stored with an expense into the one shown.
  const { headers } = useApp().get(ExpenseHeaderProvider)
  const { payment, result } = state
  const { cash, card, upi, credit, expenses, notes } = payment
  // A way is listed only when its amount is above zero. An unreadable amount is NaN, which fails
  // that test too, so it gets no line.
  const ways = [
    [common.cash, cash],
    [older.card, card],
    [older.upi, upi],
    [older.credit, credit],
  ] as const
  // Undefined when there is no validation or it found no issues, so the four checks below need
  // only this one guard.
  const v = result.validation && hasValidationIssues(result.validation) ? result.validation : undefined
  // A shop or date that doesn't match is mentioned only if one was detected: with no detected
  // name, a false shopNameMatch gives no warning. The filter then drops whatever came out false or
  // empty, so the length tells whether the card is needed.
  const warnings = [
    v && v.stockDiscrepancies > 0 && t.stockDiscrepanciesLast(v.stockDiscrepancies),
    v && v.amountMismatches > 0 && t.amountMismatches(v.amountMismatches),
    v && !v.shopNameMatch && v.detectedShopName && t.shopNameMismatch,
    v && !v.dateMatch && v.detectedDate && t.dateMismatchLast,
  ].filter(Boolean)
  return (
    <>
      <Card look="older" pad={14} radius={12}>
        <h2>{t.paymentBreakdown}</h2>
        {ways.map(
          ([way, amount]) => amount > 0 && <KeyValue key={way} label={way} value={formatExactRupees(amount)} />,
        )}
        <KeyValue label={t.totalPayment} value={formatExactRupees(state.paid)} strong line />
      </Card>
      {expenses.length > 0 && (
        <Card look="older" pad={14} radius={12}>
          <h2>{t.expenses}</h2>
          {expenses.map(({ header_name, amount }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same may be paid twice, and no line moves
            <KeyValue key={at} label={expenseName(names, headers, header_name)} value={formatExactRupees(amount)} />
          ))}
          <KeyValue label={older.total} value={formatExactRupees(state.expenses)} strong line />
        </Card>
      )}
      {notes.trim() && (
        <Card look="older" pad={14} radius={12}>
          <p className={styles.notes}>{notes}</p>
        </Card>
      )}
      {warnings.length > 0 && (
        <Card look="older" pad={14} radius={12} fill="var(--warn-fill)" line="var(--warn)">
          <h2>{t.warningsLast}</h2>
          <ul className={styles.warnings}>
            {warnings.map((text) => (
              <li key={`${text}`}>{text}</li>
            ))}
          </ul>
        </Card>
      )}
    </>
  )
})

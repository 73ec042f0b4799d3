/*
 * Renders strips about a read bill, with the English wording written into the markup.
 * Reconciliation turns the comparison of bill and gate pass into a tone and a sign, MissingNumbers
 * lists gaps in the numbering, ExtractionNotes repeats the validation's warnings, and Progress
 * counts the open rows. Each one observes the review passed to it and keeps no state of its own.
 * Where its facts are absent it renders nothing, so a caller can place them all without checking
 * first.
 */
import { observer } from 'mobx-react-lite'
import type { BillGPReconciliation } from '#classic/data/purchases/smart-purchase/SmartPurchaseResult.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { CheckCircleIcon, CheckedSealIcon, OctagonIcon, WaitingIcon, WarningIcon } from '#kit/icons.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import styles from './about.module.css'

interface Props {
  review: PurchaseReview
}

/** How well the bill and its gate pass agree. */
export function toneOf({ vendorMatches, totalMismatch, invoiceNumber, warnings }: BillGPReconciliation) {
  // One of the two is enough for "bad", and it outranks everything below: a mismatched total with
  // a complete invoice number and no warnings is still "bad".
  if (!vendorMatches || totalMismatch) return 'bad'
  // "good" asks for both an invoice number and an empty list of warnings; an empty string counts
  // as no number.
  return !invoiceNumber || warnings.length > 0 ? 'warn' : 'good'
}

/**
 * Looked up with toneOf's result, so the two have to name the same tones.
 */
const SIGNS = { good: CheckedSealIcon, warn: WarningIcon, bad: OctagonIcon } as const

export const Reconciliation = observer(function Reconciliation({ review }: Props) {
  // The empty object lets the destructuring pass while there is no result; reconciliation is then
  // undefined and the strip stays away.
  const { reconciliation } = review.of.result ?? {}
  if (!reconciliation) return null
  const { billVendor, invoiceNumber, invoiceDate, rowsBoth, rowsBillOnly, rowsGpOnly, warnings } = reconciliation
  const tone = toneOf(reconciliation)
  const Sign = SIGNS[tone]
  // A part without a value is falsy and drops out in the filter below, so no separator is left
  // hanging. Line breaks in the vendor's name become spaces to keep the title on one line. The
  // date is shown just as it was delivered.
  const title = [
    billVendor && `Vendor: ${billVendor.replace(/\r\n|[\r\n]/g, ' ').trim()}`,
    invoiceNumber && `Invoice #${invoiceNumber}`,
    invoiceDate,
  ]
  // With counts of 4, 1 and 0 this gives "4 rows matched both documents · 1 bill-only". The
  // comparison yields false for 0, where the bare number would do as well for the filter but not
  // for a negative count.
  const rows = [
    `${rowsBoth} rows matched both documents`,
    rowsBillOnly >= 1 && `${rowsBillOnly} bill-only`,
    rowsGpOnly >= 1 && `${rowsGpOnly} GP-only`,
  ]
  return (
    <Strip tone={tone} icon={<Sign aria-hidden="true" />} testId="purchase-reconciliation">
      {title.filter(Boolean).join('  ·  ') || 'Reconciliation'}
      <small>{rows.filter(Boolean).join(' · ')}</small>
      {warnings.length > 0 && (
        <small>
          <i>{warnings.join(' · ')}</i>
        </small>
      )}
    </Strip>
  )
})

const MOST_NUMBERS = 15

/**
 * slice copies, so the review's own list stays as it is. Of 20 numbers the first 15 are shown with
 * "…" after them; a list of 15 or fewer has no ellipsis.
 */
const numbersOf = (missing: readonly number[]) =>
  missing.slice(0, MOST_NUMBERS).join(', ') + (missing.length > MOST_NUMBERS ? '…' : '')

/** Rows that a paper's numbering has and that nobody has read. */
export const MissingNumbers = observer(function MissingNumbers({ review }: Props) {
  // Each list has its own default, so one paper's gaps are shown even if the other list is absent.
  const { missingBillSnos = [], missingGpSnos = [] } = review.of.result?.processingDetails ?? {}
  if (missingBillSnos.length + missingGpSnos.length === 0) return null
  return (
    <Strip tone="bad" icon={<WarningIcon aria-hidden="true" />} testId="purchase-missing-numbers">
      <span className={styles.lines}>
        {missingBillSnos.length > 0 && <span>Bill missing S.No {numbersOf(missingBillSnos)}</span>}
        {missingGpSnos.length > 0 && <span>Dispatch missing S.No {numbersOf(missingGpSnos)}</span>}
      </span>
    </Strip>
  )
})

export const ExtractionNotes = observer(function ExtractionNotes({ review }: Props) {
  // A missing result, a missing validation and an empty list all end the same way, with no strip.
  const { warnings = [] } = review.of.result?.validation ?? {}
  if (warnings.length === 0) return null
  return (
    <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />}>
      Extraction notes
      {warnings.map((warning) => (
        <small key={warning}>• {warning}</small>
      ))}
    </Strip>
  )
})

/**
 * Only exactly 1 goes without the ending, so 0 and 2 both give "s".
 */
const s = (count: number) => (count === 1 ? '' : 's')

/** What is left to do before the bill can be booked. */
export const Progress = observer(function Progress({ review }: Props) {
  // added and skipped matter only once nothing is open; until then toPick and toMap decide what is
  // shown.
  const { toPick, toMap, added, skipped } = review.progress
  // Its rows can't be read any more.
  if (!review.of.result) return null
  // Both counts have to be 0 for this, as neither is expected to be negative. With 5 added and 1
  // skipped it says that 5 items will be added and that 1 row was skipped.
  if (toPick + toMap === 0) {
    return (
      <Strip tone="good" icon={<CheckCircleIcon aria-hidden="true" />} testId="purchase-progress">
        Ready to submit — {added} items will be added
        {skipped > 0 && (
          <small>
            You chose to skip {skipped} row{s(skipped)} — they won't be added to your purchase.
          </small>
        )}
      </Strip>
    )
  }
  // Something is open here, so at least one of the two hints below appears, each with the way to
  // settle its kind of row.
  return (
    <Strip tone="warn" icon={<WaitingIcon aria-hidden="true" />} testId="purchase-progress">
      <span className={styles.lines}>
        <span>Action needed: {toPick + toMap} items to fix before submitting</span>
        {toPick > 0 && (
          <small>
            <b>
              {toPick} brand{s(toPick)} need a pick or skip
            </b>
            <br />
            Tap each row to choose the right product, OR use "Skip all" to leave them out
          </small>
        )}
        {toMap > 0 && (
          <small>
            <b>
              {toMap} brand{s(toMap)} not found in your catalog
            </b>
            <br />
            Tap "Map" to link to an existing product, OR "Skip" to ignore
          </small>
        )}
      </span>
    </Strip>
  )
})

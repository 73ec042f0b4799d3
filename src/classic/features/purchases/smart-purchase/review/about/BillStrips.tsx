/*
 * Draws the coloured strips that tell how a read bill stands as a whole: agreement with the gate
 * pass, numbers missing from the papers, notes from the reading and work left to do. Each strip is
 * an observer that takes its facts from the shared review and returns null when there is nothing
 * to tell. They don't depend on each other, so they can stand in any order. The words come from
 * reviewTexts, and the hooks run before any early return.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import type { BillGPReconciliation } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { CheckCircleIcon, CheckedSealIcon, OctagonIcon, WaitingIcon, WarningIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { reviewTexts } from '../texts/index.ts'
import { useBillDate } from '../useBillDate.ts'
import styles from './about.module.css'

interface Props {
  review: PurchaseReview
}

/** How well the bill and its gate pass agree. */
function toneOf({ vendorMatches, totalMismatch, invoiceNumber, warnings }: BillGPReconciliation) {
  // The grave cases are asked first, so a wrong vendor stays "bad" even where a missing invoice
  // number alone would give "warn".
  if (!vendorMatches || totalMismatch) return 'bad'
  return !invoiceNumber || warnings.length > 0 ? 'warn' : 'good'
}

/**
 * The keys are the very words toneOf returns; a new tone needs a sign here as well.
 */
const SIGNS = { good: CheckedSealIcon, warn: WarningIcon, bad: OctagonIcon } as const

export const Reconciliation = observer(function Reconciliation({ review }: Props) {
  const t = useTexts(reviewTexts)
  const dateText = useBillDate()
  // said holds what the user has entered, result what was read from the papers.
  const { result, review: said } = review.of
  const { reconciliation } = result ?? {}
  if (!reconciliation) return null
  const { billVendor, invoiceNumber, invoiceDate, rowsBoth, rowsBillOnly, rowsGpOnly, warnings } = reconciliation
  const tone = toneOf(reconciliation)
  const Sign = SIGNS[tone]
  // Who has put him right mustn't read the wrong one again.
  const vendor = said.vendorName || billVendor
  // Parts that are missing stay falsy and are filtered out before joining; if none is left, the
  // general title stands in. In the vendor's name \r\n is tried before the single characters, so
  // "A\r\nB" becomes "A B" with one space, not two.
  const title = [
    vendor && t.vendorNamed(vendor.replace(/\r\n|[\r\n]/g, ' ').trim()),
    invoiceNumber && t.invoiceNumbered(invoiceNumber),
    invoiceDate && dateText(invoiceDate),
  ]
  // The count of rows in both papers is shown even at 0, the other two only from 1. Counts of 4, 0
  // and 0 leave a single part.
  const rows = [
    t.rowsInBoth(rowsBoth),
    rowsBillOnly >= 1 && t.rowsOfBill(rowsBillOnly),
    rowsGpOnly >= 1 && t.rowsOfGatePass(rowsGpOnly),
  ]
  return (
    <Strip tone={tone} icon={<Sign />} testId="purchase-reconciliation">
      {title.filter(Boolean).join('  ·  ') || t.reconciliation}
      <small>{rows.filter(Boolean).join(' · ')}</small>
      {warnings.length > 0 && (
        <small>
          <i>{warnings.join(' · ')}</i>
        </small>
      )}
    </Strip>
  )
})

/**
 * Keeps the strip short when a paper has many gaps.
 */
const MOST_NUMBERS = 15

/**
 * Exactly 15 numbers are listed in full; with 16 the first 15 are followed by "…".
 */
const numbersOf = (missing: readonly number[]) =>
  missing.slice(0, MOST_NUMBERS).join(', ') + (missing.length > MOST_NUMBERS ? '…' : '')

/** Rows that a paper's numbering has and that nobody has read. */
export const MissingNumbers = observer(function MissingNumbers({ review }: Props) {
  const t = useTexts(reviewTexts)
  // The empty defaults cover both a bill without a result and one without processing details.
  const { missingBillSnos = [], missingGpSnos = [] } = review.of.result?.processingDetails ?? {}
  // One list is enough to show the strip; each line then checks its own list, so a paper without
  // gaps isn't mentioned.
  if (missingBillSnos.length + missingGpSnos.length === 0) return null
  return (
    <Strip tone="bad" icon={<WarningIcon />} testId="purchase-missing-numbers">
      <span className={styles.lines}>
        {missingBillSnos.length > 0 && <span>{t.missingInBill(numbersOf(missingBillSnos))}</span>}
        {missingGpSnos.length > 0 && <span>{t.missingInGatePass(numbersOf(missingGpSnos))}</span>}
      </span>
    </Strip>
  )
})

export const ExtractionNotes = observer(function ExtractionNotes({ review }: Props) {
  const { extractionNotes } = useTexts(reviewTexts)
  // These are the warnings of the validation, not those of the reconciliation, which
  // Reconciliation shows itself.
  const { warnings = [] } = review.of.result?.validation ?? {}
  if (warnings.length === 0) return null
  return (
    <Strip tone="warn" icon={<WarningIcon />}>
      {extractionNotes}
      {warnings.map((warning, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the server may say the same twice
        <small key={at}>{`• ${warning}`}</small>
      ))}
    </Strip>
  )
})

/** What is left to do before the bill can be booked. */
export const Progress = observer(function Progress({ review }: Props) {
  const t = useTexts(reviewTexts)
  // Read before the result is checked, so progress has to work without a result too.
  const { toPick, toMap, added, skipped } = review.progress
  // Its rows can't be read any more.
  if (!review.of.result) return null
  // Ready means that nothing is left to pick and nothing to map. Skipped rows don't hold it back;
  // they are only counted below.
  if (toPick + toMap === 0) {
    return (
      <Strip tone="good" icon={<CheckCircleIcon />} testId="purchase-progress">
        {t.readyToSubmit(added)}
        {skipped > 0 && <small>{t.youSkipped(skipped)}</small>}
      </Strip>
    )
  }
  // The headline has the sum and the parts follow: 2 to pick and 1 to map give 3, and a part at 0
  // is left out.
  return (
    <Strip tone="warn" icon={<WaitingIcon />} testId="purchase-progress">
      <span className={styles.lines}>
        <span>{t.actionNeeded(toPick + toMap)}</span>
        {toPick > 0 && (
          <small>
            <b>{t.brandsToPick(toPick)}</b>
            <br />
            {t.howToPick}
          </small>
        )}
        {toMap > 0 && (
          <small>
            <b>{t.brandsToMap(toMap)}</b>
            <br />
            {t.howToMap}
          </small>
        )}
      </span>
    </Strip>
  )
})

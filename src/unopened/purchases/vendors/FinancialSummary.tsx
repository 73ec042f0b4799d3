/*
 * Sums up a vendor's money: what was bought, what is owed, the credit limit and the payment terms.
 * The purchases and the balance are formatted once and shown twice, in the header of the
 * collapsible block and again in its body. A bar for the used share of the limit joins them only
 * when there is a limit to measure against.
 */
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { termsLabel } from './paymentTerms.ts'
import { vendorTexts } from './texts/index.ts'
import styles from './vendors.module.css'

export function FinancialSummary({ vendor }: { vendor: Vendor }) {
  const { outstandingBalance, creditLimit, totalPurchases, paymentTerms = '' } = vendor
  const t = useTexts(vendorTexts)
  // `map` yields a plain array of strings, so the cast restores the pair; the order must match on
  // both sides.
  const [bought, due] = [totalPurchases, outstandingBalance].map((rupees) => formatRupees(rupees)) as [string, string]
  const tone = outstandingBalance > 0 ? 'var(--amber-deep)' : undefined
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label={t.purchases} value={bought} />
      <Stat as="inline" label={t.outstanding} value={due} tone={tone} />
    </span>
  )
  // The check for a limit above 0 also keeps the division sound. Owing 4,500 of 5,000 gives 90;
  // owing 6,000 gives 120, held to 100; a negative balance gives 0, so the bar's width stays
  // within its track.
  return (
    <CollapsibleSummary id="vendor_detail" header={header}>
      <h2 className={styles.title}>{t.financialSummary}</h2>
      <SideBySide>
        <Stat label={t.totalPurchases} value={bought} />
        <Stat label={t.outstanding} value={due} tone={tone} />
        <Stat label={t.creditLimit} value={formatRupees(creditLimit)} />
        <Stat label={t.paymentTerms} value={termsLabel(t, paymentTerms) || t.notSet} />
      </SideBySide>
      {creditLimit > 0 && (
        <Utilization percent={Math.min(Math.max((outstandingBalance / creditLimit) * 100, 0), 100)} />
      )}
    </CollapsibleSummary>
  )
}

/**
 * Expects a percent already held between 0 and 100. The mark for high use starts above 80, not at
 * it, and goes by the unrounded number: 80.04 reads "80.0%" and is marked.
 */
function Utilization({ percent }: { percent: number }) {
  const { creditUtilization } = useTexts(vendorTexts)
  return (
    <div className={styles.used} data-high={percent > 80 || undefined}>
      <span>{creditUtilization}</span>
      <b>{`${percent.toFixed(1)}%`}</b>
      <div className={styles.bar}>
        <div style={{ width: `${percent}%` }} />
      </div>
    </div>
  )
}

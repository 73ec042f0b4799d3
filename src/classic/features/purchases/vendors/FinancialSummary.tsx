/*
 * Shows one vendor's purchases, balance, credit limit and payment terms in a summary that can be
 * collapsed. Everything is worked out from the `vendor` prop while rendering, and the formatted
 * purchases and balance serve both the short header and the full body. `Utilization` appears only
 * for a credit limit above zero, which also keeps the division from meeting a zero.
 */
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import styles from './vendors.module.css'

export function FinancialSummary({ vendor }: { vendor: Vendor }) {
  const { outstandingBalance, creditLimit, totalPurchases, paymentTerms = 'Not Set' } = vendor
  const [bought, due] = [totalPurchases, outstandingBalance].map((rupees) => formatRupees(rupees)) as [string, string]
  // Only a balance above zero is amber; a settled or negative one gets no tone.
  const tone = outstandingBalance > 0 ? 'var(--amber-deep)' : undefined
  const header = (
    <span className={styles.stats}>
      <Stat as="inline" label="Purchases" value={bought} />
      <Stat as="inline" label="Outstanding" value={due} tone={tone} />
    </span>
  )
  return (
    <CollapsibleSummary id="vendor_detail" header={header}>
      <h2 className={styles.title}>Financial Summary</h2>
      <SideBySide>
        <Stat label="Total Purchases" value={bought} />
        <Stat label="Outstanding" value={due} tone={tone} />
        <Stat label="Credit Limit" value={formatRupees(creditLimit)} />
        <Stat label="Payment Terms" value={paymentTerms} />
      </SideBySide>
      {creditLimit > 0 && (
        <Utilization percent={Math.min(Math.max((outstandingBalance / creditLimit) * 100, 0), 100)} />
      )}
    </CollapsibleSummary>
  )
}

/**
 * The caller holds `percent` within 0 to 100, so the bar can't outgrow its frame: 12,000 owed on a
 * limit of 10,000 gives 100, not 120. Exactly 80 isn't high yet, 80.1 is.
 */
const Utilization = ({ percent }: { percent: number }) => (
  <div className={styles.used} data-high={percent > 80 || undefined}>
    <span>Credit Utilization</span>
    <b>{percent.toFixed(1)}%</b>
    <div className={styles.bar}>
      <div style={{ width: `${percent}%` }} />
    </div>
  </div>
)

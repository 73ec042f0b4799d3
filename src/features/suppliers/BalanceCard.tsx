/*
 * Shows what is due to one supplier, with the total of purchases below it and the credit limit
 * where one above zero is set.
 */
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { supplierTexts } from '#data/suppliers/texts/index.ts'
import { isDue, type Vendor } from '#data/suppliers/Vendor.ts'
import { V2FormRow } from '#kit/layout/KeyValue.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './suppliers.module.css'

export function BalanceCard({ vendor }: { vendor: Vendor }) {
  const t = useTexts(supplierTexts)
  const { outstandingBalance, totalPurchases, creditLimit } = vendor
  // With undefined React leaves data-due out. A plain false would be written as data-due="false",
  // and a style for [data-due] would match it.
  return (
    <section className={styles.total} data-due={isDue(vendor) || undefined} data-testid="v2-supd-baaki">
      <span className={styles.label}>{t.amountDue}</span>
      <span className={styles.sum}>{formatSignedRupees(outstandingBalance)}</span>
      <V2FormRow label={t.totalPurchases} value={formatPaiseRupees(totalPurchases)} />
      {creditLimit > 0 && <V2FormRow label={t.creditLimit} value={formatPaiseRupees(creditLimit)} />}
    </section>
  )
}

/*
 * Shows what is due to one supplier, with the total of purchases and the credit limit below it. It
 * holds no state: all figures come from the vendor passed in.
 */
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { isDue, type Vendor } from '#data/money/suppliers/Vendor.ts'
import { V2FormRow } from '#kit/layout/KeyValue.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { useTexts } from '#l10n/useTexts.ts'

export function BalanceCard({ vendor }: { vendor: Vendor }) {
  const t = useTexts(supplierTexts)
  const { outstandingBalance, totalPurchases, creditLimit } = vendor
  // Only the balance is formatted with a sign. A credit limit of 0 gets no row.
  return (
    <TotalCard
      label={t.amountDue}
      amount={formatSignedRupees(outstandingBalance)}
      tone={isDue(vendor) ? 'warn' : undefined}
      testId="v2-supd-baaki"
    >
      <V2FormRow label={t.totalPurchases} value={formatPaiseRupees(totalPurchases)} />
      {creditLimit > 0 && <V2FormRow label={t.creditLimit} value={formatPaiseRupees(creditLimit)} />}
    </TotalCard>
  )
}

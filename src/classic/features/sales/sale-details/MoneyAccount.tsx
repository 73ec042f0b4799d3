import { moneyOf } from '#classic/data/sales/sales/cashLeft.ts'
import { formatRupees } from '#core/money/rupees.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Section } from './Section.tsx'
import styles from './saleDetails.module.css'

const less = (rupees: number) => `- ${formatRupees(rupees)}`

/** How the sale was paid, and what of it is in the drawer. */
export function MoneyAccount({ record }: { record: DailySalesRecord }) {
  const { totalSales, totalCash, totalCard, totalUpi, totalCredit } = record
  const { expenses, spent, notCash, cashLeft } = moneyOf(record)
  const paid = [
    ['नक़द', totalCash],
    ['कार्ड', totalCard],
    ['UPI', totalUpi],
    ['उधार', totalCredit],
  ] as const
  const otherwise = paid.filter(([kind, rupees]) => kind !== 'नक़द' && rupees > 0).map(([kind]) => kind)
  return (
    <Section title="पैसे का हिसाब">
      <div className={styles.card}>
        {paid.map(
          ([label, rupees]) => rupees > 0 && <KeyValue key={label} label={label} value={formatRupees(rupees)} />,
        )}
        {spent > 0 || expenses.length > 0 ? (
          <>
            <Section title="ख़र्चे" count={`${expenses.length} items`}>
              {expenses.map(({ headerId, headerName, amount }, at) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: two may stand under one heading
                <KeyValue key={`${headerId}-${at}`} label={headerName} value={less(amount)} />
              ))}
              <KeyValue label="कुल ख़र्चा" value={less(spent)} strong />
            </Section>
            <KeyValue label="कुल बिक्री" value={formatRupees(totalSales)} line strong />
            {notCash > 0 && <KeyValue label={`घटाएँ: ${otherwise.join(', ')}`} value={less(notCash)} />}
            <KeyValue label="घटाएँ: ख़र्चे" value={less(spent)} />
            <KeyValue
              label="बचा नक़द"
              value={formatRupees(cashLeft)}
              line
              strong
              big
              tone="var(--accent)"
              testId="sale-details-cash-left"
            />
          </>
        ) : (
          <KeyValue label="कुल रकम" value={formatRupees(totalSales)} line strong big tone="var(--accent)" />
        )}
      </div>
    </Section>
  )
}

import { type PaymentMethodData, paymentsOf, type SalesReport } from '#classic/data/sales/sales/salesReport.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { NoData } from './NoData.tsx'
import styles from './salesReport.module.css'

const LOOKS: Readonly<Record<PaymentMethodData['way'], readonly [name: string, colour: string]>> = {
  cash: ['Cash', 'var(--green-live)'],
  card: ['Card', 'var(--accent)'],
  upi: ['UPI', 'var(--purple)'],
  credit: ['Credit', 'var(--warn)'],
}

/** How it was paid: one bar, and below it each way with its share. */
export function PaymentSplit({ report }: { report: SalesReport }) {
  const payments = paymentsOf(report)
  if (payments.length === 0) return <NoData />
  return (
    <div className={styles.payments} data-testid="report-payments">
      <div className={styles.split} aria-hidden="true">
        {payments.map(({ way, share }) => (
          <span key={way} style={{ flexGrow: share, background: LOOKS[way][1] }} />
        ))}
      </div>
      {payments.map(({ way, amount, percent }) => (
        <p key={way}>
          <i style={{ background: LOOKS[way][1] }} />
          <span>{LOOKS[way][0]}</span>
          <b>{formatRupees(amount)}</b>
          <span className={styles.soft}>{percent}</span>
        </p>
      ))}
    </div>
  )
}

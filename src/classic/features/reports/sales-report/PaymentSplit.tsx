/*
 * Draws how sales were paid, from the ways that paymentsOf finds in a report. The bar and the rows
 * below it share one colour table, so the rows serve as its legend, and the bar is hidden from
 * screen readers because the rows say the same in words. An amount with no stated way gets a last
 * row without colour or percentage and stays out of the bar.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { type PaymentMethodData, paymentsOf, type SalesReport } from '#data/sales/periods/salesReport.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { NoData } from './NoData.tsx'
import styles from './salesReport.module.css'

/**
 * Keyed by the type's own ways, so a way added there does not compile until it has a colour here.
 */
const COLOURS: Readonly<Record<PaymentMethodData['way'], string>> = {
  cash: 'var(--green-live)',
  card: 'var(--accent)',
  upi: 'var(--purple)',
  credit: 'var(--warn)',
}

/** How it was paid: one bar, and below it each way with its share. */
export function PaymentSplit({ report }: { report: SalesReport }) {
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const { paymentUnsaid } = useTexts(saleCardTexts)
  const payments = paymentsOf(report)
  // Both must be empty: a report with nothing but unsaid money still shows that row.
  if (payments.length === 0 && report.unsaid === 0) return <NoData />
  return (
    <div className={styles.payments} data-testid="report-payments">
      {payments.length > 0 && (
        <div className={styles.split} aria-hidden="true">
          {payments.map(({ way, share }) => (
            <span key={way} style={{ flexGrow: share, background: COLOURS[way] }} />
          ))}
        </div>
      )}
      {payments.map(({ way, amount, percent }) => (
        <p key={way}>
          <i style={{ background: COLOURS[way] }} />
          <span>{way === 'cash' ? common.cash : older[way]}</span>
          <b>{formatRupees(amount)}</b>
          <span className={shared.soft13}>{percent}</span>
        </p>
      ))}
      {report.unsaid > 0 && (
        <p>
          <span>{paymentUnsaid}</span>
          <b>{formatRupees(report.unsaid)}</b>
        </p>
      )}
    </div>
  )
}

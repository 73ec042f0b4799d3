/*
 * Sets out the money of one sale: the ways it was paid, then the way from its total down to the
 * cash left. The amounts paid come straight from the record, while expenses, the non-cash part and
 * the cash left come from one call of drawerOf. With expenses, the account lists them and
 * subtracts step by step; without any, it ends at the total amount.
 */
import { Section } from '#classic/kit/layout/Section.tsx'
import { formatRupees } from '#core/money/rupees.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { expenseName } from '#data/money/expenses/headings/headingName.ts'
import { headingTexts } from '#data/money/expenses/headings/texts/index.ts'
import { drawerOf } from '#data/sales/sale-entry/cashLeft.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isPaymentUnsaid } from '#data/sales/sales/paymentOf.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './saleDetails.module.css'
import { saleDetailsTexts } from './texts/index.ts'

/**
 * Puts the minus in front of the formatted amount, so callers pass what is taken off as a positive
 * number.
 */
const less = (rupees: number) => `- ${formatRupees(rupees)}`

/** How the sale was paid, and what of it is in the drawer. */
export function MoneyAccount({ record }: { record: DailySalesRecord }) {
  const t = useTexts(saleDetailsTexts)
  const names = useTexts(headingTexts)
  const { paymentUnsaid } = useTexts(saleCardTexts)
  const { headers } = useApp().get(ExpenseHeaderProvider)
  // Expense names go through the headings held by the provider and the texts of the current
  // language, rather than being printed as the record has them.
  const called = (name: string) => expenseName(names, headers, name)
  const { totalSales, totalCash, totalCard, totalUpi, totalCredit } = record
  const { expenses, spent, notCash, cashLeft } = drawerOf(record)
  // The order here is the order of the lines on screen. The keys double as text keys, so each must
  // exist in the sale's texts. Amounts of zero stay in the list and are skipped when drawn.
  const paid = [
    ['cash', totalCash],
    ['card', totalCard],
    ['upi', totalUpi],
    ['credit', totalCredit],
  ] as const
  // Names the ways of paying that are taken off the total as not being cash. With cash 300, card
  // 500, UPI 0 and credit 200 it holds the words for card and credit, which are joined with a
  // comma into one label.
  const otherwise = paid.filter(([kind, rupees]) => kind !== 'cash' && rupees > 0).map(([kind]) => t[kind])
  // The expenses part opens on either a sum above zero or at least one entry, so an entry of zero
  // rupees is still listed. In that part the cash left is the big closing line; otherwise the sale
  // total takes that place.
  return (
    <Section title={t.money}>
      <div className={styles.card}>
        {isPaymentUnsaid(record) && <p>{paymentUnsaid}</p>}
        {paid.map(
          ([kind, rupees]) => rupees > 0 && <KeyValue key={kind} label={t[kind]} value={formatRupees(rupees)} />,
        )}
        {spent > 0 || expenses.length > 0 ? (
          <>
            <Section title={t.expenses} count={t.items(expenses.length)}>
              {expenses.map(({ headerId, headerName, amount }, at) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: two may stand under one heading
                <KeyValue key={`${headerId}-${at}`} label={called(headerName)} value={less(amount)} />
              ))}
              <KeyValue label={t.totalExpenses} value={less(spent)} strong />
            </Section>
            <KeyValue label={t.totalSale} value={formatRupees(totalSales)} line strong />
            {notCash > 0 && <KeyValue label={t.less(otherwise.join(', '))} value={less(notCash)} />}
            <KeyValue label={t.less(t.expenses)} value={less(spent)} />
            <KeyValue
              label={t.cashLeft}
              value={formatRupees(cashLeft)}
              line
              strong
              big
              tone="var(--accent)"
              testId="sale-details-cash-left"
            />
          </>
        ) : (
          <KeyValue label={t.totalAmount} value={formatRupees(totalSales)} line strong big tone="var(--accent)" />
        )}
      </div>
    </Section>
  )
}

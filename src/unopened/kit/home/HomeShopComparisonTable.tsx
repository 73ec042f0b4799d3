/*
 * Sets shops side by side in a table of sales, amounts and what still waits for approval. The rows
 * are drawn in the order given, with no sorting or adding up.
 */
import styles from '#classic/kit/home/home.module.css'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { CheckIcon } from '#kit/icons.ts'

/**
 * One row. Nothing in it has to be unique, so the table keys its rows by their place.
 */
export interface ShopMetricData {
  readonly shopName: string
  readonly salesCount: number
  /** In rupees. */
  readonly totalAmount: number
  /** So many of its sales wait for approval. */
  readonly pendingCount: number
}

export function HomeShopComparisonTable({ rows }: { rows: readonly ShopMetricData[] }) {
  // Without rows this line stands in place of the whole table, so the test id "home-shops" isn't
  // found either.
  if (rows.length === 0) return <p className={styles.none}>No shop data available</p>
  // A pending count below 1 becomes a tick. As the picture alone would say nothing to a screen
  // reader, it is labelled "0"; other counts stand as a number in a badge.
  return (
    <table className={styles.shops} data-testid="home-shops">
      <thead>
        <tr>
          <th>Shop</th>
          <th>Sales</th>
          <th>Amount</th>
          <th>Pending</th>
        </tr>
      </thead>
      <tbody>
        {rows.map(({ shopName, salesCount, totalAmount, pendingCount }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two shops may have one name
          <tr key={at}>
            <td>{shopName}</td>
            <td>{salesCount}</td>
            <td>{formatWholeRupees(totalAmount)}</td>
            <td>
              {pendingCount < 1 ? (
                <CheckIcon width={16} role="img" aria-label="0" />
              ) : (
                <span className={styles.badge}>{pendingCount}</span>
              )}
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

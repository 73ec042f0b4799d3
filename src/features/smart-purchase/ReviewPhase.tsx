import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import { rowValues } from '#data/smart-purchase/rowValues.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { Row } from '#kit/layout/Row.tsx'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'
import type { PurchaseEnd } from './screens.ts'
import styles from './smartPurchase.module.css'

interface Props {
  state: PurchaseEntryState
  /** The page's bar. */
  top: ReactNode
  close: (end?: PurchaseEnd) => void
}

/** The rows that were read. */
export const ReviewPhase = observer(function ReviewPhase({ state, top }: Props) {
  return (
    <Page look="older" top={top} testId="ai-purchase">
      <ol className={styles.rows} data-testid="purchase-rows">
        {state.result?.items.map((row, at) => {
          const { quantity, amount, resolvedDisplayName } = rowValues(row)
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: two pages may both begin at row 1
            <li key={at}>
              <Card look="older" pad={12}>
                <Row
                  inCard
                  title={resolvedDisplayName}
                  sub={[row.size, `${quantity} btl`].filter(Boolean).join(' · ')}
                  side={formatRupees(amount, { paise: 'whenNeeded' })}
                />
              </Card>
            </li>
          )
        })}
      </ol>
    </Page>
  )
})

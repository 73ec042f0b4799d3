import type { ReactNode } from 'react'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { editRow } from '../edit/editRow.tsx'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { showSource } from '../showSource.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './cards.module.css'

export interface RowProps {
  review: PurchaseReview
  row: SmartPurchaseItem
}

interface Props extends RowProps {
  /** odd: its sums are wrong. open: somebody has to settle it. */
  state: 'odd' | 'open' | 'settled' | 'edited' | 'skipped' | 'plain'
  name: string
  children: ReactNode
}

/** A row's card. A tap anywhere beside its buttons edits the row, a long press shows the bill's page. */
export function RowFrame({ review, row, state, name, children }: Props) {
  const app = useApp()
  const { editNamed } = useTexts(reviewTexts)
  const hold = useLongPress(() => showSource(app, review, row))
  const testId = `purchase-row-${row.rowNumber}`
  return (
    <article {...hold} className={styles.card} data-state={state} data-testid={testId}>
      <Tap
        className={styles.open}
        aria-label={editNamed(name)}
        testId={`${testId}-edit`}
        onTap={() => editRow(app, review, row)}
      />
      {children}
    </article>
  )
}

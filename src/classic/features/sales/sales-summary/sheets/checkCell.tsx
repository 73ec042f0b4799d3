import { openDoubtFor, type SalesSummaryItem } from '#classic/data/sales/sales/SalesSummaryItem.ts'
import { Button } from '#kit/controls/Button.tsx'
import { VisibleIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'
import { editRow } from './editRow.tsx'

export type Stat = 'opening' | 'sold' | 'closing'

const LABELS = { opening: 'Opening', sold: 'Sold (qty)', closing: 'Closing' }

/** The server names the column otherwise than the card does. */
export const cellOf = (stat: Stat) => (stat === 'sold' ? 'sale' : stat)

/** Explains a figure of which the server isn't sure, and takes its suggestion. */
export async function checkCell(state: SalesSummaryState, row: SalesSummaryItem, stat: Stat): Promise<void> {
  const doubt = openDoubtFor(row, cellOf(stat))
  const { suggested } = doubt ?? {}
  const usable = stat === 'opening' ? undefined : suggested
  const label = LABELS[stat]
  const guess =
    suggested === undefined
      ? 'This cell has low confidence — please verify it.'
      : `This cell looks misread. We think ${label} should be ${suggested}.`
  const end = await showSheet<'use' | 'edit'>(
    (close) => (
      <div className={styles.form}>
        <SheetHead
          title={
            <>
              <VisibleIcon width={20} height={20} style={{ display: 'inline' }} aria-hidden="true" /> Check {label} —{' '}
              {row.brandName}
            </>
          }
        />
        <p data-testid="check-why">{doubt?.humanText.trim() || guess}</p>
        {usable !== undefined && (
          <Button look="older" label={`Use ${usable}`} testId="check-use" onTap={() => close('use')} />
        )}
        <Button look="older" kind="outlined" label="Edit manually" testId="check-edit" onTap={() => close('edit')} />
        <Button look="older" kind="text" label="Looks right, dismiss" testId="check-dismiss" onTap={() => close()} />
      </div>
    ),
    { look: 'older' },
  )
  if (end === 'use' && usable !== undefined) state.use(row.key, stat, usable)
  if (end === 'edit') await editRow(state, row)
}

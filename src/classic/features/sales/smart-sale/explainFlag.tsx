import type { PlacedRow } from '#classic/data/sales/smart-sale/placeRows.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import { showSheet } from '#kit/stack/showSheet.ts'
import styles from './pageScreens.module.css'

/** Why a row is framed. */
export function explainFlag({ flag, isApproximate }: PlacedRow): Promise<void> {
  const Sign = flag.severity === 'error' ? ErrorMarkIcon : WarningIcon
  const row = `Row ${flag.rowNumber}`
  return showSheet(
    (close) => (
      <div className={styles.why} data-severity={flag.severity}>
        <h2>
          <Sign width={24} height={24} aria-hidden="true" />
          {flag.label || row}
        </h2>
        <p className={styles.place} data-approximate={isApproximate || undefined}>
          {isApproximate ? `${row} · approximate position — verify the row` : row}
        </p>
        <p>{flag.detail || 'Flagged for review.'}</p>
        <Button look="dark" label="Close" onTap={() => close()} />
      </div>
    ),
    { look: 'dark', testId: 'row-flag' },
  )
}

/*
 * Opens a dark sheet that explains one flagged row: its name, its place on the page and the
 * reasons for the doubt. `explainFlag` passes the sheet's own `close` to the button inside.
 */
import type { PlacedRow } from '#data/sales/smart-sale/placeRows.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import { showSheet } from '#kit/stack/showSheet.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './pageScreens.module.css'
import { smartSaleTexts } from './texts/index.ts'

/** Why a row is framed. */
export const explainFlag = (row: PlacedRow): Promise<void> =>
  showSheet((close) => <Flag row={row} onClose={() => close()} />, { look: 'dark', testId: 'row-flag' })

/**
 * Two things may be missing. Without a label the row's number becomes the heading, and without
 * reasons a general sentence stands in for the empty list.
 */
function Flag({ row: { flag, isApproximate }, onClose }: { row: PlacedRow; onClose: () => void }) {
  const t = useTexts(smartSaleTexts)
  const doubts = useTexts(readSaleTexts)
  const { close } = useTexts(commonTexts)
  // Only 'error' gets the error mark; any other severity shows as a warning.
  const Sign = flag.severity === 'error' ? ErrorMarkIcon : WarningIcon
  const row = t.row(flag.rowNumber)
  return (
    <div className={styles.why} data-severity={flag.severity}>
      <h2>
        <Sign width={24} />
        {flag.label ? shownName(doubts, flag.label) : row}
      </h2>
      <p className={styles.place} data-approximate={isApproximate || undefined}>
        {isApproximate ? t.approximate(row) : row}
      </p>
      <p>{flag.reasons.map((reason) => doubts[reason]).join(' • ') || t.flagged}</p>
      <Button look="dark" label={close} onTap={onClose} />
    </div>
  )
}

/*
 * Draws a skipped row as one struck-out line with a chip to bring it back. It does without
 * `RowFrame`, so there is no editing and no long press here.
 */
import { observer } from 'mobx-react-lite'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { RemoveIcon, UndoIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { productName } from '../rowChecks.ts'
import { reviewTexts } from '../texts/index.ts'
import { ActionChip } from './ActionChip.tsx'
import styles from './cards.module.css'
import type { RowProps } from './RowFrame.tsx'

/** In place of the card of a row that is left out. */
export const SkippedRow = observer(function SkippedRow({ review, row }: RowProps) {
  const { restore } = useTexts(reviewTexts)
  // The test id has the same form as in `RowFrame`, so a row is found under one id, skipped or
  // not. An empty name or size is filtered out before joining.
  return (
    <div className={styles.skipped} data-testid={`purchase-row-${row.rowNumber}`}>
      <RemoveIcon width={20} />
      <s>{[productName(row).text, sizeLabel(row.size)].filter(Boolean).join('  ·  ')}</s>
      <ActionChip
        tone="var(--indigo)"
        icon={<UndoIcon />}
        label={restore}
        testId="row-restore"
        onTap={() => review.restore(row)}
      />
    </div>
  )
})

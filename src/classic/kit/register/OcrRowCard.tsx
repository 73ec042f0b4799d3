/*
 * Draws one row of a read register as a card that holds no state of its own. What the row is comes
 * in through `row`, whether it is taken along through `isOn` and `isSkipped`, and both gestures go
 * back to the parent with the row itself. `mel` decides the rest: it picks the line about the
 * catalog, lets the official name appear, and adds the switch for new goods.
 */
import { memo } from 'react'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { ErrorMarkIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './register.module.css'
import { describeRow, type OcrReviewRow } from './reviewRows.ts'
import { registerTexts } from './texts/index.ts'

interface Props {
  row: OcrReviewRow
  /** A new one that somebody takes along. */
  isOn: boolean
  /**
   * Only marks the row for the stylesheet: a skipped row can still be tapped.
   */
  isSkipped: boolean
  /**
   * Gets the row handed to it, so one function can serve the whole list. A function made anew at
   * each render would defeat `memo`, which compares props by identity.
   */
  onTap: (row: OcrReviewRow) => unknown
  onNayaChanged: (row: OcrReviewRow, isOn: boolean) => void
}

/** One row of a read register. Of hundreds only the changed one is drawn anew. */
export const OcrRowCard = memo(function OcrRowCard({ row, isOn, isSkipped, onTap, onNayaChanged }: Props) {
  const { foundInCatalog, notInCatalog, bottles, sizeMissing } = useTexts(purchaseTexts)
  const { checkThisRow } = useTexts(saleSheetTexts)
  const t = useTexts(registerTexts)
  const { id, mel, dekho } = row
  // The empty text is falsy: a row with `dukaanMeHai` gets no line about the catalog, and its
  // warning, if `dekho` is set, falls back to `checkThisRow`.
  const where = { catalogSeMila: foundInCatalog, soochiMeNahi: notInCatalog, dukaanMeHai: '' }[mel]
  // False, undefined or an empty string when there is nothing to show, and each of them keeps the
  // span below from being drawn.
  const officialName = mel === 'catalogSeMila' && row.officialName?.trim()
  return (
    <div className={styles.card}>
      <BvCard pad={0} line={dekho ? 'var(--bv-warn-border)' : undefined} testId={`ocr-row-${id}`}>
        {dekho && (
          <p className={styles.dekho} data-testid={`ocr-dekho-${id}`}>
            <ErrorMarkIcon width={16} />
            {where || checkThisRow}
          </p>
        )}
        <Tap className={styles.row} data-skipped={isSkipped || undefined} onTap={() => onTap(row)}>
          <span className={styles.words}>
            <b data-lines="4">{row.name}</b>
            <span>{describeRow(row, sizeMissing)}</span>
            {where && (
              <span
                className={styles.where}
                data-found={mel === 'catalogSeMila' || undefined}
                data-testid={`ocr-mel-${id}`}
              >
                {where}
              </span>
            )}
            {officialName && <span data-testid={`ocr-official-${id}`}>{officialName}</span>}
          </span>
          <span className={styles.number}>
            <b>{row.quantity ?? '—'}</b>
            <small>{bottles}</small>
          </span>
        </Tap>
        {mel === 'soochiMeNahi' && (
          <div className={styles.naya}>
            <SwitchRow
              label={isOn ? t.newWillBeAdded : t.newLeftOut}
              isOn={isOn}
              testId={`ocr-naya-${id}`}
              onChange={(isOn) => onNayaChanged(row, isOn)}
            />
          </div>
        )}
      </BvCard>
    </div>
  )
})

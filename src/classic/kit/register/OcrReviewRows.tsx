import { type ReactNode, useMemo, useRef } from 'react'
import { Virtualizer } from 'virtua'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { ScanIcon } from '#kit/icons.ts'
import { BvKhali } from '#kit/layout/StateView.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { OcrRowCard } from './OcrRowCard.tsx'
import styles from './register.module.css'
import { isSkipped, listedRows, type OcrReviewRow, rowsToSend } from './reviewRows.ts'

interface Props {
  rows: readonly OcrReviewRow[]
  /** The new goods that somebody has switched on, by the rows' ids. */
  nayaChosen: ReadonlySet<string>
  /** Above the rows. */
  header?: ReactNode
  /** What is known of the page's columns, and of its counts; may be empty. */
  columnLine?: string
  countLine?: string
  submitLabel: string
  busy?: boolean
  /** In place of the button, as long as nobody knows whether the rows have arrived. */
  doubt?: ReactNode
  /** Under the button. */
  note?: string
  /** Said when the register's own total is another one. */
  warning?: ReactNode
  onRowTap: (row: OcrReviewRow) => unknown
  onNayaChanged: (row: OcrReviewRow, isOn: boolean) => void
  onSubmit: () => unknown
  /** Where nothing was read: another try. */
  onRetry?: () => unknown
}

/** What was read from a register's page, to be checked row by row and sent. It fills its place and scrolls by itself. */
export function OcrReviewRows({ rows, nayaChosen, header, columnLine, countLine, ...props }: Props) {
  const t = useTexts(stockTexts)
  const { tryAnew } = useTexts(olderTexts)
  const scroller = useRef<HTMLDivElement>(null)
  const listed = useMemo(() => listedRows(rows), [rows])
  const sent = useMemo(() => rowsToSend(rows, nayaChosen), [rows, nayaChosen])
  if (listed.length === 0) {
    const action = props.onRetry && { label: tryAnew, onTap: props.onRetry }
    return (
      <div className={styles.rows} data-look="bv">
        {header}
        <BvKhali message={t['stock.page_zero']} icon={<ScanIcon width={44} />} action={action} />
      </div>
    )
  }
  const toLookAt = sent.filter(({ dekho }) => dekho).length
  return (
    <div className={styles.frame} data-look="bv">
      <div ref={scroller} className={styles.rows}>
        <Virtualizer item={TappableRow} scrollRef={scroller} itemSize={130}>
          {header && <div key="header">{header}</div>}
          {(columnLine || countLine) && (
            <div key="info" className={styles.info}>
              {columnLine && <b data-testid="ocr-column-pankti">{columnLine}</b>}
              {countLine && <span data-testid="ocr-ginti-pankti">{countLine}</span>}
            </div>
          )}
          {toLookAt > 0 && (
            <p key="look" className={styles.look} role="status">
              {t.checkItems(toLookAt, sent.length - toLookAt)}
            </p>
          )}
          {listed.map((row) => (
            <OcrRowCard
              key={row.id}
              row={row}
              isOn={nayaChosen.has(row.id)}
              isSkipped={isSkipped(row, nayaChosen)}
              onTap={props.onRowTap}
              onNayaChanged={props.onNayaChanged}
            />
          ))}
        </Virtualizer>
      </div>
      <footer className={styles.foot}>
        {props.warning}
        {props.doubt || (
          <BvButton
            label={props.submitLabel}
            busy={props.busy ?? false}
            testId="ocr-review-submit"
            onTap={sent.length ? props.onSubmit : undefined}
          />
        )}
        {props.note && (
          <p className={styles.note} data-testid="ocr-review-submit-note">
            {props.note}
          </p>
        )}
      </footer>
    </div>
  )
}

/*
 * Draws one photographed page of a sheet with its photo, its number, what was read on it and the
 * buttons to retake, move or delete it. Findings come from the sheet's results at the same index
 * as the page, the rule for marking an empty page red comes from AppConfig, and the actions go to
 * the scan state by sheet kind and index. Once the kind is locked, the buttons disappear and the
 * findings stay.
 */
import { observer } from 'mobx-react-lite'
import { AppConfig } from '#core/config/AppConfig.ts'
import type { ScanPage, SizeSheet } from '#data/stock/stock-scans/scanRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { BackIcon, CameraIcon, DeleteIcon, NextIcon } from '#kit/icons.ts'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { ScanPhoto } from './ScanPhoto.tsx'
import type { StockScanState } from './StockScanState.ts'
import styles from './stockScan.module.css'

interface Props {
  scan: StockScanState
  sheet: SizeSheet
  page: ScanPage
  /**
   * Index in the sheet's pages, from 0; the tile shows it plus one. The same number picks the
   * result and is what retake, move and delete receive.
   */
  at: number
}

/** One photographed page, what was read on it, and what can be done about it. */
export const PageTile = observer(function PageTile({ scan, sheet, page, at }: Props) {
  const app = useApp()
  const { configText: t } = app.get(Bhasha)
  const { kind, status, results } = sheet
  // Results are matched to pages by index alone, so they are used only while the sheet is done.
  // Before that `result` is undefined and no finding is shown.
  const result = status === 'done' ? results[at] : undefined
  // Strictly zero: a page without a result yet has undefined here and does not count as empty.
  const isEmpty = result?.rows === 0
  const { show, when } = app.get(AppConfig).reviewAction('review.page_zero_rows_red')
  // An empty page turns red when the rule is shown and its rows_eq is 0 or not a whole number.
  // With rows_eq missing or 0 the page is red; with rows_eq 3 it keeps the plain note, since zero
  // rows don't match.
  const isRed = isEmpty && show && (!Number.isInteger(when.rows_eq) || when.rows_eq === 0)
  const isGrey = scan.isGrey(page.binarised)
  // Rows that merely need review don't ask for a new photo. An empty or grey page, a size mismatch
  // or a single warning does.
  const needsRetake = isEmpty || isGrey || Boolean(result?.mismatchSize || result?.warnings.length)
  return (
    <li className={styles.page} data-red={isRed || undefined} data-testid={`stock-page-${kind}-${at}`}>
      <span className={styles.photo}>
        <ScanPhoto path={scan.pathOf(page.file)} longSide={400} />
        <b>{at + 1}</b>
      </span>
      <div className={styles.words}>
        {isEmpty && (
          <p data-tone={isRed ? 'bad' : undefined} data-testid={isRed ? `stock-page-zero-${kind}-${at}` : undefined}>
            {t('stock.page_zero')}
          </p>
        )}
        {result && !isEmpty && <p>{t('stock.page_rows', { n: result.rows })}</p>}
        {result && !isEmpty && result.needsReview > 0 && (
          <p data-tone="wait">{t('stock.page_review', { n: result.needsReview })}</p>
        )}
        {result?.warnings.map((warning) => (
          <small key={warning} data-tone="wait">
            {warning}
          </small>
        ))}
        {result?.mismatchSize && (
          <p data-tone="bad">{t('stock.page_size_mismatch', { size: result.mismatchSize, n: result.skipped })}</p>
        )}
        {isGrey && <p data-tone="bad">{t('stock.page_binarised')}</p>}
        {page.upscaleSkipped && (
          <p data-tone="wait">{t('stock.page_small', { px: Math.max(page.width, page.height) })}</p>
        )}
        {needsRetake && !scan.isLocked(kind) && (
          <Button
            kind="text"
            look="v2"
            label={t('stock.retake_page')}
            testId={`stock-page-retake-${kind}-${at}`}
            onTap={scan.isCapturing ? undefined : () => scan.retake(kind, at)}
          />
        )}
      </div>
      {!scan.isLocked(kind) && <PageActions scan={scan} sheet={sheet} at={at} />}
    </li>
  )
})

/**
 * The icons are hidden from screen readers because the IconButton around them carries the label.
 */
const size = { width: 24, height: 24, 'aria-hidden': true } as const

const PageActions = observer(function PageActions({ scan, sheet: { kind, pages }, at }: Omit<Props, 'page'>) {
  const { configText: t } = useApp().get(Bhasha)
  const isStill = useIsStill()
  // Answers undefined when there is no page at `to`, which leaves the button without a handler. On
  // the first of three pages, left asks for pages[-1] and gets none, while right asks for pages[1]
  // and works.
  const moveTo = (to: number) => (pages[to] ? () => scan.move(kind, at, to) : undefined)
  return (
    <div className={styles.actions}>
      <IconButton label={t('stock.page.left')} icon={<BackIcon {...size} />} onTap={moveTo(at - 1)} />
      <IconButton
        label={t('stock.retake_page')}
        icon={<CameraIcon {...size} />}
        onTap={scan.isCapturing ? undefined : () => scan.retake(kind, at)}
      />
      <IconButton
        label={t('stock.page.delete')}
        icon={<DeleteIcon {...size} />}
        testId={`stock-page-delete-${kind}-${at}`}
        onTap={isStill ? () => scan.delete(kind, at) : undefined}
      />
      <IconButton label={t('stock.page.right')} icon={<NextIcon {...size} />} onTap={moveTo(at + 1)} />
    </div>
  )
})

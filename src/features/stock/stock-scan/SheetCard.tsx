/*
 * Shows the pages of one sheet with a counter, the upload or reading status, and buttons to start,
 * add a page or send again. The sheet is plain input; changes go through the scan state, which the
 * observers follow. `lineOf` reduces the sheet's flags to one tone and one text key, and
 * `SheetStatus` renders these with the reason of a failure. An empty sheet shows no status, just
 * the start button unless its kind is locked.
 */
import { observer } from 'mobx-react-lite'
import type { Reason } from '#core/server/Reason.ts'
import type { SizeSheet } from '#data/stock/stock-scans/scanRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { PageTile } from './PageTile.tsx'
import type { StockScanState } from './StockScanState.ts'
import { sheetNaam } from './sheetNaam.ts'
import styles from './stockScan.module.css'

interface Props {
  scan: StockScanState
  sheet: SizeSheet
}

/** The pages of one size, and how far the server is with them. */
export const SheetCard = observer(function SheetCard({ scan, sheet }: Props) {
  const { configText: t } = useApp().get(Bhasha)
  const { kind, pages } = sheet
  // Without a handler while a page is being photographed. The flag belongs to the whole scan, so a
  // capture for one sheet also stops the add buttons of the others. Starting and adding share this
  // handler, and the add button goes away once the sheet holds mostPages.
  const add = scan.isCapturing ? undefined : () => scan.addPages(kind)
  return (
    <V2FormCard testId={`stock-sheet-${kind}`}>
      <header className={styles.head}>
        <h2>{sheetNaam(t, kind)}</h2>
        {pages.length > 0 && (
          <span data-testid={`stock-sheet-count-${kind}`}>
            {t('stock.page_counter', { n: pages.length, max: scan.mostPages })}
          </span>
        )}
      </header>
      {pages.length > 0 && (
        <>
          <SheetStatus scan={scan} sheet={sheet} />
          <ul className={styles.pages}>
            <StillRows ids={pages.map(({ file }) => file)}>
              {pages.map((page, at) => (
                <PageTile key={page.file} scan={scan} sheet={sheet} page={page} at={at} />
              ))}
            </StillRows>
          </ul>
        </>
      )}
      {!scan.isLocked(kind) &&
        (pages.length === 0 ? (
          <div className={styles.start}>
            <Button label={t('stock.scan.start')} look="v2" testId={`stock-sheet-scan-${kind}`} onTap={add} />
          </div>
        ) : (
          pages.length < scan.mostPages && (
            <Button
              kind="outlined"
              look="v2"
              label={t('stock.add_page')}
              testId={`stock-sheet-add-${kind}`}
              onTap={add}
            />
          )
        ))}
    </V2FormCard>
  )
})

/**
 * The text is a key for `configText`, not words to show.
 */
type Line = readonly [tone: 'good' | 'bad' | 'busy' | 'wait', text: string]

/**
 * The order of the tests matters. `sent` wins over whatever status the sheet still has, and for a
 * queued sheet `parked` wins over the number of attempts. Queued with 2 attempts and not parked
 * gives the retry text, with 0 attempts the plain queued one. Other statuses give undefined, and
 * then SheetStatus draws nothing.
 */
function lineOf({ sent, status, parked, attempts }: SizeSheet): Line | undefined {
  if (sent) return ['good', 'stock.sheet.sent']
  switch (status) {
    case 'held':
      return ['bad', 'stock.sheet.held']
    case 'done':
      return ['good', 'stock.sheet.done']
    case 'failed':
      return ['bad', 'stock.sheet.failed']
    case 'refused':
      return ['bad', 'stock.sheet.refused']
    case 'uploading':
      return ['busy', 'stock.sheet.uploading']
    case 'polling':
      return ['busy', 'stock.sheet.reading']
    case 'queued':
      if (parked) return ['wait', 'stock.sheet.waiting_net']
      return ['wait', attempts > 0 ? 'stock.sheet.retry_in' : 'stock.sheet.queued']
    default:
      return undefined
  }
}

const SheetStatus = observer(function SheetStatus({ scan, sheet }: Props) {
  const bhasha = useApp().get(Bhasha)
  const { configText: t } = bhasha
  const { kind, status, error: said, reason, attempts, sent } = sheet
  const [tone, text] = lineOf(sheet) ?? []
  if (!text) return null
  // A held sheet is toned bad as well, but can't be sent again from here: that is for failed and
  // refused sheets not yet sent.
  const canSendAgain = !sent && (status === 'failed' || status === 'refused')
  // `attempts` is handed to each of the texts as n. The error note needs words from the server or
  // a reason; a missing page is explained with the photo texts, since that is about the phone's
  // own file and not a server answer. The note stays on a locked sheet, while the button to send
  // again does not.
  return (
    <>
      <p className={styles.line} data-tone={tone} role="status" data-testid={`stock-sheet-status-${kind}`}>
        {tone === 'busy' && <Ring size={16} />}
        {t(text, { n: attempts })}
      </p>
      {canSendAgain && (said || reason) && (
        <p className={styles.note} data-tone="bad" data-testid={`stock-sheet-error-${kind}`}>
          {reason === 'pageMissing'
            ? bhasha.of(photoTexts).photoNotTaken
            : failureText(bhasha, { said, reason: reason as Reason })}
        </p>
      )}
      {canSendAgain && !scan.isLocked(kind) && (
        <Button
          kind="text"
          look="v2"
          label={t('stock.sheet.send_again')}
          testId={`stock-sheet-again-${kind}`}
          onTap={() => scan.sendAgain(kind)}
        />
      )}
    </>
  )
})

/*
 * Shows how sending a scan to the desk went, as lines of text, refused rows and, where allowed, a
 * button to send anyway. The whole answer is read from `scan.setup.submit`; nothing is stored
 * here. `linesOf` turns its status into text, and each refused row gets a card whose buttons call
 * back into the scan state. What those calls change in the setup comes back through the MobX
 * observers.
 */
import { observer } from 'mobx-react-lite'
import type { Reason } from '#core/server/Reason.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { type RejectedRowRef, type SubmitView, sheetOf } from '#data/stock/stock-scans/scanRecords.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { ruleLabel } from '#l10n/ruleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { ScanPhoto } from './ScanPhoto.tsx'
import type { StockScanState } from './StockScanState.ts'
import styles from './stockScan.module.css'

/** What the desk has said to the register. */
export const AnswerBox = observer(function AnswerBox({ scan }: { scan: StockScanState }) {
  const app = useApp()
  const bhasha = app.get(Bhasha)
  const { configText: t } = bhasha
  const { submit } = scan.setup
  const { status, rejected, sameAgain } = submit
  // Two statuses have a tone of their own; the rest, such as timeout, noServer and unverified,
  // fall through to bad.
  const tone = status === 'sent' ? 'good' : status === 'sending' ? 'busy' : 'bad'
  return (
    <section className={styles.answer} data-tone={tone} role="status" data-testid="stock-scan-answer">
      {status === 'sending' && <Ring size={20} />}
      {linesOf(submit, bhasha).map((line) => (
        <p key={line}>{line}</p>
      ))}
      {status === 'unverified' &&
        rejected.map((row) => <RefusedRow key={`${row.page} ${row.rowNumber} ${row.itemId}`} scan={scan} row={row} />)}
      {sameAgain && <p>{t('stock.submit.same_again')}</p>}
      {scan.canSendAnyway && (
        <Button
          kind="outlined"
          look="v2"
          label={ruleLabel(app, 'review.send_to_desk_anyway')}
          testId="stock-scan-anyway"
          onTap={() => scan.send(true)}
        />
      )}
    </section>
  )
})

/** Each once. */
function linesOf(submit: SubmitView, bhasha: Bhasha): string[] {
  // Builds a list that may hold gaps and repeats, since the server's fields can be empty or say
  // the same thing twice. The last line of the function tidies that up, so a case may list a field
  // without testing it first.
  const { configText: t } = bhasha
  const { status, error, reason, httpStatus: statusCode, message, serverStatus, unverifiedCount } = submit
  const lines = () => {
    switch (status) {
      case 'sending':
        return [t('stock.submit.sending')]
      case 'sent':
        return [t('stock.submit.sent'), serverStatus, message]
      case 'timeout':
        return [t('stock.submit.timeout')]
      case 'noServer':
        return [t('stock.submit.no_server')]
      case 'unverified':
        return [error, t('stock.submit.unverified_title', { n: unverifiedCount })]
      default:
        // A full register gets its own sentence and nothing else; the server's status and message
        // are left out here.
        if (reason === 'noRoom') return [bhasha.of(stockTexts).registerHasNoRoom]
        // `error` comes before `message` as the server's own words. If failureText gives back that
        // same message, it stands in this list twice and the Set below drops the repeat.
        return [
          failureText(bhasha, { said: error || message, reason: reason as Reason, statusCode }),
          serverStatus,
          message,
        ]
    }
  }
  // For example, ['Sent', 'Noted', 'Noted', ''] becomes ['Sent', 'Noted']. AnswerBox uses the line
  // itself as its React key, so two equal lines would clash.
  return [...new Set(lines())].filter(Boolean)
}

/**
 * One row that needs a check. A finished check changes the label of its button and takes its
 * handler away, so it can't be started again from here; the two checks don't depend on each other.
 */
const RefusedRow = observer(function RefusedRow({ scan, row }: { scan: StockScanState; row: RejectedRowRef }) {
  const { configText: t } = useApp().get(Bhasha)
  const { rowNumber: n, page, brandName, size, reason, verified, reread } = row
  // `page` counts from 1 and the array from 0, so page 1 is pages[0]. With page 0 the lookup gives
  // undefined, the thumbnail stays empty and the title below leaves the page out.
  const photo = sheetOf(scan.setup, row.sheet).pages[page - 1]
  const title = [t('stock.row', { n }), page > 0 && t('stock.row.page', { n: page }), brandName, size]
  return (
    <article className={styles.refused}>
      <span className={styles.thumb} data-testid={`stock-row-thumb-${n}`}>
        <ScanPhoto path={photo && scan.pathOf(photo.file)} longSide={160} />
      </span>
      <div>
        <h3>{title.filter(Boolean).join(' · ')}</h3>
        {reason && <p data-tone="bad">{reason}</p>}
      </div>
      <div className={styles.checks}>
        <Button
          kind="text"
          look="v2"
          label={t(verified ? 'stock.row.verified' : 'stock.row.verify')}
          testId={`stock-row-verify-${n}`}
          onTap={verified ? undefined : () => scan.verify(row)}
        />
        <Button
          kind="text"
          look="v2"
          label={t(reread ? 'stock.row.reread_done' : 'stock.row.reread')}
          testId={`stock-row-reread-${n}`}
          onTap={reread ? undefined : () => scan.reread(row)}
        />
      </div>
    </article>
  )
})

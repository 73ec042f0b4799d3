/*
 * Shows one PDF with its title, a close button and a menu of what the caller allows. `PdfState` is
 * given the loader and knows the page and their count, `PdfBody` draws from it, and the badge
 * follows as an observer once there is a page to count.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo } from 'react'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, PaperIcon, ShareIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PdfBody } from './PdfBody.tsx'
import styles from './PdfPages.module.css'
import { PdfState } from './PdfState.ts'
import type { InlinePdf } from './screens.ts'

/** A PDF inside a chat's screens. Its links lead from page to page. */
export default observer(function ChatInlinePdfViewer(props: InlinePdf) {
  const { sourceKey, title, loadBytes, onClose, onDownload, onPrint } = props
  const app = useApp()
  const common = useTexts(commonTexts)
  const t = useTexts(chatTexts)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another key is another file, and nothing else is
  const pdf = useMemo(() => new PdfState(app, loadBytes), [app, sourceKey])
  // What `start` returns is the cleanup, run when another `sourceKey` brings a new `PdfState` or
  // the viewer goes. A new `loadBytes` alone restarts nothing.
  useEffect(() => pdf.start(), [pdf])
  const act = async () => {
    // The values are the caller's own functions. With only `onPrint` given, the sheet has a single
    // entry.
    const options = [
      ...(onDownload ? [{ value: onDownload, label: t.download, testId: 'inline-pdf-download' }] : []),
      ...(onPrint ? [{ value: onPrint, label: t.print, testId: 'inline-pdf-print' }] : []),
    ]
    // The inner await is for the choice, the outer one for the chosen work. Without a choice
    // nothing is called.
    await (await choose({ as: 'sheet', title, options }))?.()
  }
  // When there is no action, an empty span with the button's class stands in the bar instead.
  return (
    <section className={styles.inline} data-testid="inline-pdf-viewer">
      <header className={styles.bar}>
        <Tap className={styles.icon} aria-label={common.close} testId="inline-pdf-close" onTap={onClose}>
          <CloseIcon />
        </Tap>
        <div className={styles.title}>
          <h1 title={title} data-lines="2">
            {title}
          </h1>
        </div>
        {onDownload || onPrint ? (
          <Tap className={styles.icon} aria-label={t.fileActions} testId="inline-pdf-actions" onTap={act}>
            <ShareIcon />
          </Tap>
        ) : (
          <span className={styles.icon} />
        )}
      </header>
      <div className={styles.body}>
        <PdfBody pdf={pdf} maxZoom={4} />
        {pdf.pageCount > 0 && (
          <p className={styles.badge} data-testid="inline-pdf-page-count">
            <PaperIcon />
            {common.ratio(pdf.page, pdf.pageCount)}
          </p>
        )}
      </div>
    </section>
  )
})

/*
 * Shows a PDF that is already at hand as a file, with back, print and share in a bar above the
 * pages. One PdfState lives as long as the screen: an effect starts it, and the function that
 * `start` answers with closes the PDF when the screen goes. Both the page count in the bar and the
 * body below read from that state.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BackArrowIcon, PrintIcon, ShareIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PdfBody } from './PdfBody.tsx'
import styles from './PdfPages.module.css'
import { PdfState } from './PdfState.ts'
import type { PdfOnPhone } from './screens.ts'

/**
 * PdfState fails a file only when it exceeds these, so infinity lets any length through; an empty
 * file still fails.
 */
const ANY_SIZE = { bytes: Number.POSITIVE_INFINITY, pages: Number.POSITIVE_INFINITY }

/** A PDF that lies on the phone, on the whole screen. */
export default observer(function ChatPdfViewerScreen(props: ScreenProps<PdfOnPhone>) {
  const { file, title, pageCountHint = 0, close } = props
  const app = useApp()
  const { share, print } = app.platform
  const common = useTexts(commonTexts)
  const t = useTexts(chatTexts)
  const photo = useTexts(photoTexts)
  const [pdf] = useState(() => new PdfState(app, async () => file, ANY_SIZE))
  useEffect(() => pdf.start(), [pdf])
  // The count is 0 while the PDF loads and after it has failed, so the hint stands in. Without a
  // hint the line is left out.
  const pageCount = pdf.pageCount || pageCountHint
  // Also the way out when `print` answers false. A print that throws counts as done and opens no
  // share sheet.
  const send = () => share.share({ file, title })
  return (
    <main className={styles.screen}>
      <header className={styles.bar}>
        <Tap className={styles.icon} aria-label={common.back} testId="pdf-viewer-back" onTap={close}>
          <BackArrowIcon />
        </Tap>
        <div className={styles.title}>
          <h1 title={title} data-lines="2">
            {title}
          </h1>
          {pageCount > 0 && <p>{common.ratio(pdf.page, pageCount)}</p>}
        </div>
        <Tap
          className={styles.icon}
          aria-label={t.print}
          testId="pdf-viewer-print"
          onTap={async () => (await print(file).catch(() => true)) || send()}
        >
          <PrintIcon />
        </Tap>
        <Tap className={styles.icon} aria-label={photo.share} testId="pdf-viewer-share" onTap={send}>
          <ShareIcon />
        </Tap>
      </header>
      <div className={styles.body}>
        <PdfBody pdf={pdf} maxZoom={20} />
      </div>
    </main>
  )
})

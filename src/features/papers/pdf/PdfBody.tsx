/*
 * Chooses by the status of a PDF what stands in its place: the pages once it is open, a ring while
 * it loads, otherwise an alert with a button. The button runs `open` again, which sets the status
 * back to loading, so the ring replaces the alert until the new attempt ends.
 */
import { observer } from 'mobx-react-lite'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PdfPages.module.css'
import { PdfPages } from './PdfPages.tsx'
import type { PdfState } from './PdfState.ts'

/** The pages, or why there are none. */
export const PdfBody = observer(function PdfBody({ pdf, maxZoom }: { pdf: PdfState; maxZoom: number }) {
  const t = useTexts(photoTexts)
  const { retry } = useTexts(commonTexts)
  if (pdf.status === 'open') return <PdfPages pdf={pdf} maxZoom={maxZoom} testId="inline-pdf-pages" />
  return (
    <div className={styles.fault}>
      {pdf.status === 'loading' ? (
        <Ring size={24} />
      ) : (
        <>
          <p role="alert">{t.fileNotLoaded}</p>
          <Tap testId="inline-pdf-retry" onTap={pdf.open}>
            {retry}
          </Tap>
        </>
      )}
    </div>
  )
})

/*
 * Puts up a dialog with the notice that PDFs aren't shared here, and waits for it to close. A
 * preview calls this at its very end, when fewer files went than it had sent.
 */
import type { App } from '#core/App.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { PdfIcon } from '#kit/icons.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import styles from './tellPdfsRefused.module.css'
import { writingTexts } from './texts/index.ts'

/** Ends when he has read it. */
export async function tellPdfsRefused(app: App): Promise<void> {
  const bhasha = app.get(Bhasha)
  const { pdfNotShared } = bhasha.of(chatTexts)
  // Awaited, so that the caller goes on only once the dialog has closed; no answer comes back.
  await pageStack.push<void>({
    as: 'dialog',
    shape: { label: pdfNotShared },
    content: (close) => (
      <div className={styles.notice} data-testid="v2-pdf-sharing-disabled">
        <PdfIcon width={32} />
        <p>{pdfNotShared}</p>
        <Button label={bhasha.of(writingTexts).ok} testId="v2-pdf-theek" onTap={close} />
      </div>
    ),
  })
}

/*
 * Shows the row under an own message that has failed: the reason in the user's language, then a
 * button to send again and one to discard. The reason is looked up by the code in `lastError`,
 * with a general text for codes that have no entry. Each button appears only if its handler was
 * given.
 */
import { observer } from 'mobx-react-lite'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ErrorMarkIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { V2BubbleProps } from './BubbleProps.ts'
import styles from './Delivery.module.css'

/**
 * Used twice: as a key for the reason, and to leave out the button for sending again.
 */
const PDF_REFUSED = 'chat_pdf_sharing_disabled'

/** Why an own message has not gone, and what one can do. */
export const FailureRow = observer(function FailureRow({ message, onRetry, onRemove }: V2BubbleProps) {
  const t = useTexts(commonTexts)
  const chat = useTexts(chatTexts)
  const { notRead, discard } = useTexts(photoTexts)
  // Taken off its object, so `configText` has to work without `this`.
  const { configText } = useApp().get(Bhasha)
  const { clientMsgId, lastError = '', localMediaPaths } = message
  // Built with each render, so the texts are those of the current language. For the refused PDF,
  // the message says that PDFs aren't shared if every local path is one, which also holds for an
  // empty list; a single other file among them gives the text for something unreadable. The lookup
  // asks `hasOwn`, so a code that happens to be the name of an inherited property doesn't count as
  // a reason.
  const reasons: Readonly<Record<string, string>> = {
    paper_review_delivery_failed: configText('tray.review_delivery_failed'),
    chat_photo_badi_hai: chat.photoTooLarge,
    // So the server calls whatever is no picture.
    [PDF_REFUSED]: localMediaPaths.every(chatIsPdfPath) ? chat.pdfNotShared : notRead,
    'chat.pdf_upload_stuck': configText('chat.pdf_upload_stuck'),
  }
  return (
    <div className={styles.failed} data-testid={`v2-nahi-gaya-${clientMsgId}`}>
      <span className={styles.reason}>
        <ErrorMarkIcon width={15} />
        {(Object.hasOwn(reasons, lastError) && reasons[lastError]) || t.notSent}
      </span>
      {onRetry && lastError !== PDF_REFUSED && (
        <Tap className={styles.again} testId={`v2-phir-bhejo-${clientMsgId}`} onTap={() => onRetry(message)}>
          {t.sendAgain}
        </Tap>
      )}
      {onRemove && (
        <Tap className={shared.soft} testId={`v2-hatao-${clientMsgId}`} onTap={() => onRemove(message)}>
          {discard}
        </Tap>
      )}
    </div>
  )
})

import { observer } from 'mobx-react-lite'
import { AppConfig } from '#core/config/AppConfig.ts'
import { cashSumConfirmedNote } from '#data/cash/notices/cashSummary.ts'
import { chatIsPdfPath } from '#data/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { displayText } from '#data/chat/notices/displayText.ts'
import { isPendingPaperReview } from '#data/chat/paperReview.ts'
import { chatTexts } from '#data/chat/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ChatMessageText } from '../ChatMessageText.tsx'
import { BubbleAttachments } from './BubbleAttachments.tsx'
import { isMine, isSystemCard, type V2BubbleProps } from './BubbleProps.ts'
import { FailureRow, UploadLine } from './Delivery.tsx'
import { Stamp, StampRoom } from './Stamp.tsx'
import { SystemCard } from './SystemCard.tsx'
import styles from './V2Bubble.module.css'

/** One message of a chat, whoever it is from. */
export const V2Bubble = observer(function V2Bubble(props: V2BubbleProps) {
  const { message, slots } = props
  if (message.hidden) return null
  if (isSystemCard(message) && !slots?.isSourceQuestion?.(message)) return <SystemCard {...props} />
  return <PersonBubble {...props} />
})

const PersonBubble = observer(function PersonBubble(props: V2BubbleProps) {
  const { message, myUserId, receipt, quote, hideAttachments, slots = {}, onTickTap } = props
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(chatTexts)
  const { id, sendState, attachments, localMediaPaths, metadata } = message
  const mine = isMine(message, myUserId)
  const failed = sendState === 'failed'
  const text = displayText(message, bhasha).trim()
  const note = cashSumConfirmedNote(message, bhasha)
  const question = slots.isSourceQuestion?.(message)
  const isHeld = isPendingPaperReview(metadata)
  const hasFiles = attachments.length > 0 || localMediaPaths.length > 0
  if (hideAttachments && sendState === 'sent' && !text && !quote && !question && !isHeld && !note) return null

  const isFile =
    !hideAttachments && (attachments.some(({ kind }) => kind !== 'image') || localMediaPaths.some(chatIsPdfPath))
  const isInline = message.kind === 'text' && text !== '' && !hasFiles && !failed && !question
  const isPhotoOnly = !hideAttachments && isBarePhoto(message)
  const stamp = <Stamp message={message} mine={mine} receipt={receipt} onTickTap={onTickTap} />
  // An album names him once, above its photos.
  const sender = hideAttachments ? '' : message.senderName.trim()
  return (
    <article
      className={styles.bubble}
      data-mine={mine || undefined}
      data-file={isFile || undefined}
      data-inline={isInline || undefined}
      data-testid={`v2-message-surface-${id || message.clientMsgId}`}
    >
      {quote}
      {mine ? <span data-only-spoken>{t.you}</span> : sender && <p className={styles.sender}>{sender}</p>}
      {!hideAttachments && hasFiles && (
        <BubbleAttachments
          {...props}
          stamp={isPhotoOnly && <Stamp {...{ message, mine, receipt, onTickTap }} onPhoto />}
        />
      )}
      {slots.ReportAction && <slots.ReportAction message={message} />}
      {isHeld && <HeldPaper message={message} slots={slots} />}
      {question && slots.SourceQuestion ? (
        <div data-testid={`source-question-${id}`}>
          <slots.SourceQuestion message={message} />
        </div>
      ) : (
        text && (
          <ChatMessageText
            text={text}
            end={isInline && <StampRoom time={message.createdAt} mine={mine} />}
            {...(isInline && { testId: `v2-inline-text-${id}` })}
          />
        )
      )}
      {mine && !hideAttachments && <UploadLine message={message} />}
      {note && (
        <p className={styles.note} data-testid={`v2-chhoti-pankti-${id}`}>
          {note}
        </p>
      )}
      {mine && failed ? <FailureRow {...props} /> : !isPhotoOnly && <div className={styles.stamp}>{stamp}</div>}
    </article>
  )
})

/** Its time stands on the photo. */
function isBarePhoto({ sendState, localMediaPaths, attachments, body, metadata }: ChatMessage): boolean {
  const arePhotos = attachments.length > 0 && attachments.every(({ kind }) => kind === 'image')
  return sendState === 'sent' && !localMediaPaths.length && arePhotos && !body.trim() && !metadata.message_key
}

const HeldPaper = ({ message, slots }: Required<Pick<V2BubbleProps, 'message' | 'slots'>>) => {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  if (slots.HeldPurchase && slots.isHeldPurchase?.(message, app.get(AppConfig)))
    return <slots.HeldPurchase message={message} />
  return (
    <p className={styles.note} data-testid="paper-review-pending">
      {configText('tray.review_delivery_pending')}
    </p>
  )
}

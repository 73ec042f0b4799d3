/*
 * Decides how one message is drawn: not at all, as a SystemCard, or as a PersonBubble.
 * PersonBubble first works out a few flags from the message and its pieces, and these settle where
 * the time goes: on a bare photo, or in a row below, with room kept at the end of plain text. The
 * user's own failed message gets a FailureRow there instead. With hideAttachments, as for a photo
 * within an album, the files, the sender's name and the time are left out.
 */
import { observer } from 'mobx-react-lite'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { displayText } from '#data/chat/chat/notices/displayText.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ChatMessageText } from '../ChatMessageText.tsx'
import { BubbleAttachments } from './BubbleAttachments.tsx'
import { BubbleNote } from './BubbleNote.tsx'
import { isMine, isSystemCard, type V2BubbleProps } from './BubbleProps.ts'
import { CardOrText } from './CardOrText.tsx'
import { FailureRow } from './Delivery.tsx'
import { Stamp, StampRoom } from './Stamp.tsx'
import { SystemCard } from './SystemCard.tsx'
import styles from './V2Bubble.module.css'

/** One message of a chat, whoever it is from. */
export const V2Bubble = observer(function V2Bubble(props: V2BubbleProps) {
  const { message, pieces } = props
  if (message.hidden) return null
  // A notice that asks something is drawn like a person's message, although isSystemCard holds for
  // it.
  if (isSystemCard(message) && !pieces?.isQuestion) return <SystemCard {...props} />
  return <PersonBubble {...props} />
})

const PersonBubble = observer(function PersonBubble(props: V2BubbleProps) {
  const { message, myUserId, receipt, quote, hideAttachments, pieces = {}, onTickTap } = props
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(commonTexts)
  const { id, sendState, attachments, localMediaPaths } = message
  const { card, paper, note } = pieces
  const mine = isMine(message, myUserId)
  // Failure rules out both the inline time and the time on the photo, so that the bottom row is
  // free for FailureRow. Someone else's failed message would still get a plain stamp.
  const failed = sendState === 'failed'
  const text = displayText(message, bhasha).trim()
  const hasFiles = attachments.length > 0 || localMediaPaths.length > 0
  // Without its files such a message may have nothing left to show, and an empty bubble must not
  // appear. The hooks stand above this return, since React needs them to run in the same order on
  // every draw.
  if (hideAttachments && !text && !quote && !card && !paper && !note) return null

  // What has arrived is judged by its kind, what still waits on the phone by its path.
  const isFile =
    !hideAttachments && (attachments.some(({ kind }) => kind !== 'image') || localMediaPaths.some(chatIsPdfPath))
  // A text such as "Aaj ki sale" by itself is inline. The same text with a photo, with a card or
  // after a failure is not, and then no StampRoom is added to its end.
  const isInline = message.kind === 'text' && text !== '' && !hasFiles && !failed && !card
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
      {paper}
      <CardOrText card={card}>
        {text && (
          <ChatMessageText
            text={text}
            end={isInline && <StampRoom time={message.createdAt} mine={mine} />}
            {...(isInline && { testId: `v2-inline-text-${id}` })}
          />
        )}
      </CardOrText>
      {note && <BubbleNote text={note} testId={`v2-chhoti-pankti-${id}`} />}
      {!hideAttachments &&
        (mine && failed ? <FailureRow {...props} /> : !isPhotoOnly && <div className={styles.stamp}>{stamp}</div>)}
    </article>
  )
})

/** Its time stands on the photo. */
function isBarePhoto({ sendState, localMediaPaths, attachments, body, metadata }: ChatMessage): boolean {
  // every() is also true for an empty list, so a message without files passes here; the count in
  // the next line turns it away.
  const arePhotos = attachments.every(({ kind }) => kind === 'image') && !localMediaPaths.some(chatIsPdfPath)
  const isPhoto = attachments.length + localMediaPaths.length > 0 && arePhotos
  // A message_key counts as words even when the body is empty. One waiting "page.jpg" with no body
  // is a bare photo; with "a.pdf" beside it, it is not.
  return sendState !== 'failed' && isPhoto && !body.trim() && !metadata.message_key
}

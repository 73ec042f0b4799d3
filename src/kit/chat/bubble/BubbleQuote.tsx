/*
 * Draws the answered message in short form above its answer: who wrote it, up to two lines of what
 * it says, and a small picture if it has a photo. `replyLabelOf` finds the words, also for a
 * message that has none of its own. As an observer, the quote is drawn again when observable
 * values that it has read change.
 */
import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { displayText } from '#data/chat/chat/notices/displayText.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CameraIcon } from '#kit/icons.ts'
import { ReviewPhoto } from '#kit/photos/AuthNetworkImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './BubbleQuote.module.css'

interface Props {
  /** The one that is answered. */
  quoted: ChatMessage
  /** The answer. */
  message: ChatMessage
  myUserId: string
  onTap?: () => void
}

/** What a message says, in one line. */
export function replyLabelOf(message: ChatMessage, bhasha: Bhasha): string {
  // The first file that is no photo. Its name stands in for a missing text; if there is no name
  // either, the word for a photo does. `||` is needed here, since a text of mere blanks is trimmed
  // to an empty one and has to fall through.
  const file = message.attachments.find(({ kind }) => kind !== 'image')
  return displayText(message, bhasha).trim() || file?.name.trim() || bhasha.configText('group.reply_photo')
}

/** The message that is answered, above the answer. */
export const BubbleQuote = observer(function BubbleQuote({ quoted, message, myUserId, onTap }: Props) {
  const bhasha = useApp().get(Bhasha)
  // An empty `myUserId` means nobody, and must not match a message whose sender is empty, too.
  const isOwn = myUserId !== '' && quoted.senderId === myUserId
  const sender = isOwn
    ? bhasha.configText('group.reply_you')
    : quoted.senderName.trim() || bhasha.configText('group.reply')
  const photo = quoted.attachments.find(({ kind }) => kind === 'image')
  const text = replyLabelOf(quoted, bhasha)
  // A photo without words gets a camera sign before its label. This asks for the text itself,
  // because `text` is filled in by then.
  const isBare = photo && !displayText(quoted, bhasha).trim()
  return (
    <Tap
      className={styles.quote}
      data-own={message.senderId === myUserId || undefined}
      testId={`v2-bubble-quote-${message.id || message.clientMsgId}`}
      onTap={onTap}
    >
      <span className={styles.words}>
        <span className={styles.sender} data-lines="1">
          {sender}
        </span>
        <span className={styles.text} data-lines="2">
          {isBare && <CameraIcon width={14} />}
          {text}
        </span>
      </span>
      {photo && (
        <span className={styles.thumb}>
          <ReviewPhoto
            url={photo.thumbUrl || photo.url}
            fit="cover"
            decodeWidth={Math.ceil(34 * devicePixelRatio)}
            error={null}
          />
        </span>
      )}
    </Tap>
  )
})

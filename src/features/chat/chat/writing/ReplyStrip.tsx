/*
 * Draws the group's reply target as a strip with the sender, the text, a thumbnail where there is
 * an image, and a button that gives the reply up. As an observer it follows the target by itself:
 * it changes when another message is chosen and goes when a send drops the ticket.
 */
import { observer } from 'mobx-react-lite'
import { replyLabelOf } from '#kit/chat/bubble/BubbleQuote.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon, ReplyIcon } from '#kit/icons.ts'
import { ReviewPhoto } from '#kit/photos/AuthNetworkImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { useGroup } from '../useGroup.ts'
import styles from './ReplyStrip.module.css'
import { writingTexts } from './texts/index.ts'

/** The message that is being answered, above the field. */
export const ReplyStrip = observer(function ReplyStrip() {
  const { message, clear } = useGroup().reply
  const bhasha = useApp().get(Bhasha)
  const { dontReply } = useTexts(writingTexts)
  // A reply brought back by its id alone has no message yet, so nothing shows, although
  // `messageId` already names it.
  if (!message) return null
  const text = replyLabelOf(message, bhasha)
  // With a PDF and two photos attached, the first photo becomes the thumbnail.
  const photo = message.attachments.find(({ kind }) => kind === 'image')
  return (
    <div className={styles.strip} data-testid="v2-reply-quote">
      <ReplyIcon width={20} />
      <p className={styles.words}>
        <b>{message.senderName.trim() || bhasha.configText('group.reply')}</b>
        <span data-lines="4">{text}</span>
      </p>
      {photo && (
        <span className={styles.thumb}>
          <ReviewPhoto url={photo.thumbUrl || photo.url} fit="cover" decodeWidth={Math.ceil(40 * devicePixelRatio)} />
        </span>
      )}
      <IconButton label={dontReply} icon={<CloseIcon width={20} />} testId="v2-reply-cancel" onTap={clear} />
    </div>
  )
})

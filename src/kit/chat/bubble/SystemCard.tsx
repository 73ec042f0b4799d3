/*
 * Draws a notice as a card: who speaks and when, then the quote, the card or words, photos, a
 * note, buttons and files. The words come from displayText and may differ from the message's body,
 * which then stays within reach in a fold-out as long as there is no card. Attachments part in two
 * ways: images with a url are picked here, other files by papersOf. V2Bubble passes its own props
 * straight through, so what the pieces leave out is simply not drawn.
 */
import { observer } from 'mobx-react-lite'
import { formatClock12h } from '#core/time/clockText.ts'
import { speakerOf } from '#data/chat/chat/ChatMessage.ts'
import { displayText } from '#data/chat/chat/notices/displayText.ts'
import { OpenIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ChatMessageText } from '../ChatMessageText.tsx'
import { V2BubblePhoto } from '../cards/V2BubblePhoto.tsx'
import { V2FileCard } from '../cards/V2FileCard.tsx'
import { BubbleNote } from './BubbleNote.tsx'
import type { V2BubbleProps } from './BubbleProps.ts'
import { CardOrText } from './CardOrText.tsx'
import { papersOf } from './papersOf.ts'
import styles from './V2Bubble.module.css'

/** A notice of the server or the desk: what it says, and what can be done about it. */
export const SystemCard = observer(function SystemCard(props: V2BubbleProps) {
  const { message, pieces = {}, quote, onOpenFile, onPhotoTap } = props
  const bhasha = useApp().get(Bhasha)
  const common = useTexts(commonTexts)
  const { id, body, senderId, createdAt, attachments } = message
  const { card, title, note, buttons } = pieces
  const speaker = speakerOf(message)
  // With neither card nor sender the program speaks, even when the message names an actor. With
  // either one, the title stands in only if speakerOf gives an empty value; a sender with a blank
  // name comes out as "—", so no title replaces it.
  const head = card || senderId ? speaker || title : common.appNameInCapitals
  const text = displayText(message, bhasha).trim()
  // A tap reports the photo's place in this list, not in attachments. If the first of three images
  // has no url, a tap on the last gives 1.
  const photos = attachments.filter(({ kind, url }) => kind === 'image' && url)
  return (
    <article className={styles.card} data-testid={`v2-message-surface-${id}`}>
      <header
        className={styles.head}
        data-summary={card ? true : undefined}
        data-actor={(card && speaker) || undefined}
      >
        <span data-testid={`v2-system-head-${id}`}>{head}</span>
        <time dateTime={createdAt.toISOString()}>{formatClock12h(createdAt)}</time>
      </header>
      {quote}
      <CardOrText card={card}>{text && <ChatMessageText text={text} />}</CardOrText>
      {photos.map((photo, at) => (
        <div key={photo.mediaId || photo.url} className={styles.file}>
          <V2BubblePhoto attachment={photo} onTap={onPhotoTap && (() => onPhotoTap(message, at))} />
        </div>
      ))}
      {!card && body.trim() && body.trim() !== text && (
        <details className={styles.original}>
          <summary>
            {bhasha.configText('message.original')}
            <OpenIcon width={18} />
          </summary>
          <ChatMessageText text={body} size={14} testId={`v2-original-${id}`} />
        </details>
      )}
      {note && <BubbleNote text={note} testId={`v2-chhoti-pankti-${id}`} />}
      {buttons}
      {papersOf(message).map((paper) => (
        <div key={paper.mediaId || paper.url} className={styles.file}>
          <V2FileCard compact attachment={paper} {...(onOpenFile && { onOpen: () => onOpenFile(paper) })} />
        </div>
      ))}
    </article>
  )
})

import type { ReactNode } from 'react'
import { formatClock12h } from '#core/time/clockText.ts'
import { bubblePhotoSize, type V2Album, v2SourceHasDetails } from '#data/chat/album.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import styles from './V2AlbumCard.module.css'
import { V2BubblePhoto } from './V2BubblePhoto.tsx'

interface Props {
  album: V2Album
  myUserId: string
  /** A photo's message, and its place among those that have come. */
  onOpen: (message: ChatMessage, at: number) => void
  /** What a photo's message says besides. */
  details: (message: ChatMessage) => ReactNode
}

/** Photos that were sent together. */
export function V2AlbumCard({ album, myUserId, onOpen, details }: Props) {
  const { messages, count } = album
  const first = messages[0]!
  const mine = first.senderId === myUserId
  const shown = messages.slice(0, 4)
  const last = shown.length - 1
  const alone = bubblePhotoSize(first.attachments[0]!)
  const aloneHeight = Math.min(400, Math.max(160, (alone.height / alone.width) * 300))
  return (
    <article className={styles.album} data-mine={mine || undefined} data-testid="album-bubble">
      {!mine && first.senderName.trim() && (
        <p className={styles.sender} data-testid="album-sender">
          {first.senderName.trim()}
        </p>
      )}
      <div className={styles.grid} data-count={shown.length} style={{ '--alone': `${aloneHeight}px` } as object}>
        {shown.map((message, at) => (
          <div key={message.id} className={styles.tile}>
            <V2BubblePhoto
              cover
              attachment={message.attachments[0]!}
              testId={`album-tile-${at}`}
              onTap={() => onOpen(message, at)}
            />
            {at === 3 && (
              <span className={styles.more} data-testid="album-additional">
                +{messages.length - 3}
              </span>
            )}
            {at === last && (
              <time className={styles.time} data-testid={`album-time-${at}`}>
                {formatClock12h(message.createdAt)}
              </time>
            )}
          </div>
        ))}
      </div>
      {messages.length < count && (
        <p className={styles.received} data-testid="album-received-count">
          {messages.length} / {count}
        </p>
      )}
      {messages.filter(v2SourceHasDetails).map((message) => (
        <div key={message.id} className={styles.source} data-testid={`album-source-${message.id}`}>
          {details(message)}
        </div>
      ))}
    </article>
  )
}

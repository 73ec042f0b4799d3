/*
 * Draws photos sent together as one bubble with a grid of at most four tiles. A sent photo is
 * shown from its attachment, any other from its file on the phone. The album speaks with one
 * voice: its first message gives the sender, the slowest gives the time and ticks, and one
 * FailureRow acts for all that failed. Below the grid come the count while photos are still
 * missing, and the details of messages that have some, including those beyond the fourth tile.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { bubblePhotoSize, type V2Album, v2SourceHasDetails } from '#data/chat/chat/album.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/chat/ChatMessageStatus.ts'
import { ErrorMarkIcon } from '#kit/icons.ts'
import { isMine } from '../bubble/BubbleProps.ts'
import { FailureRow } from '../bubble/Delivery.tsx'
import { LocalPhoto } from '../bubble/LocalPhoto.tsx'
import { Stamp, slowestOf } from '../bubble/Stamp.tsx'
import styles from './V2AlbumCard.module.css'
import { V2BubblePhoto } from './V2BubblePhoto.tsx'

interface Props {
  album: V2Album
  myUserId: string
  /** How many have got and read a photo. */
  receiptOf: (message: ChatMessage) => ChatMessageStatus | undefined
  /** A photo's message, and its place among those that have come. */
  onOpen: (message: ChatMessage, at: number) => void
  /**
   * Called once for each failed photo when the user taps the album's single row; onRemove works
   * alike.
   */
  onRetry: (message: ChatMessage) => void
  onRemove: (message: ChatMessage) => void
  /**
   * Gets the slowest message, the one whose ticks are shown, not the one on whose tile they stand.
   */
  onTickTap: (message: ChatMessage) => void
  /** What a photo's message says besides. */
  details: (message: ChatMessage) => ReactNode
}

/** Photos that were sent together. */
export const V2AlbumCard = observer(function V2AlbumCard({ album, details, ...does }: Props) {
  // messages holds the photos that are here, count how many there should be: 3 of 5 shows "3 / 5".
  const { messages, count } = album
  const { myUserId, receiptOf, onOpen } = does
  // An album must hold at least one message; an empty one would break here.
  const first = messages[0]!
  const mine = isMine(first, myUserId)
  // Cut from the front, so a tile's index is also its message's place in the whole album. The
  // fourth tile's number counts its own photo as well: with seven messages it says +4.
  const shown = messages.slice(0, 4)
  const last = shown.length - 1
  // A first photo that is still on its way may have no attachment yet, so a size of zero is passed
  // and bubblePhotoSize settles the shape.
  const alone = bubblePhotoSize(first.attachments[0] ?? { width: 0, height: 0 })
  // One sign for all: the album has arrived when its last photo has.
  const slowest = slowestOf(messages, receiptOf)
  // A mark goes on single tiles just when some failed and others did not. If all failed, the row
  // below says enough.
  const failed = messages.filter(({ sendState }) => sendState === 'failed')
  // The height at a width of 300, kept between 160 and 400. A shape of 200 by 300 would give 450
  // and is cut to 400; 300 by 100 would give 100 and is raised to 160.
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
          <div key={message.clientMsgId || message.id} className={styles.tile}>
            {message.sendState === 'sent' ? (
              <V2BubblePhoto
                cover
                attachment={message.attachments[0]!}
                testId={`album-tile-${at}`}
                onTap={() => onOpen(message, at)}
              />
            ) : (
              <LocalPhoto cover path={message.localMediaPaths[0]!} />
            )}
            {message.sendState === 'failed' && failed.length < messages.length && (
              <ErrorMarkIcon className={styles.failed} width={24} />
            )}
            {at === 3 && (
              <span className={styles.more} data-testid="album-additional">
                +{messages.length - 3}
              </span>
            )}
            {at === last && (
              <span className={styles.time} data-testid={`album-time-${at}`}>
                <Stamp
                  message={slowest}
                  mine={mine}
                  receipt={receiptOf(slowest)}
                  onTickTap={() => does.onTickTap(slowest)}
                  onPhoto
                />
              </span>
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
        <div
          key={message.clientMsgId || message.id}
          className={styles.source}
          data-testid={`album-source-${message.id}`}
        >
          {details(message)}
        </div>
      ))}
      {failed[0] && (
        <div className={styles.again}>
          <FailureRow
            message={failed[0]}
            myUserId={myUserId}
            onRetry={() => failed.forEach(does.onRetry)}
            onRemove={() => failed.forEach(does.onRemove)}
          />
        </div>
      )}
    </article>
  )
})

/*
 * Draws one message as a bubble with its quote, receipt and cards, and wraps it in the gestures
 * for answering, info and menu. MessageActions decides which of these exist; what isn't possible
 * is passed on as undefined. Inside an album the bare bubble is returned.
 */
import { computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import { BubbleQuote } from '#kit/chat/bubble/BubbleQuote.tsx'
import { V2Bubble } from '#kit/chat/bubble/V2Bubble.tsx'
import { MessageSwipe } from '#kit/chat/MessageSwipe.tsx'
import { useApp } from '#l10n/useApp.ts'
import { MessageActions } from './MessageActions.ts'
import styles from './MessageRow.module.css'
import { openFile } from './openFile.ts'
import { openGroupPhotos } from './openGroupPhotos.ts'
import { piecesOf } from './piecesOf.ts'
import { useGroup } from './useGroup.ts'

/** One message of the group, with all that can be done with it. */
export const MessageRow = observer(function MessageRow({
  message,
  inAlbum,
}: {
  message: ChatMessage
  /**
   * Set by the album card for its details; the bubble then hides the attachments.
   */
  inAlbum?: boolean
}) {
  const app = useApp()
  const group = useGroup()
  // Made anew at each drawing, which loses nothing, as it holds no state of its own. Its getters
  // are read during the drawing, so the observer follows what they read.
  const actions = new MessageActions(app, group, message)
  const mine = isMine(message, group.me)
  // Through a value of its own: else each new message would draw all answers anew.
  const quotedNow = useMemo(
    () => computed(() => (message.replyToId ? group.chat.messageWithId(message.replyToId) : undefined)),
    [group, message],
  )
  // Undefined when the message answers nothing or the group doesn't hold the answered one.
  const quoted = quotedNow.get()
  const showInfo = actions.hasInfo ? actions.showInfo : undefined
  // Kept in a variable because `under` is drawn outside the bubble, below it.
  const pieces = piecesOf(message, group, app)
  const bubble = (
    <V2Bubble
      message={message}
      myUserId={group.me}
      receipt={mine ? group.chat.statusOf(message.id) : undefined}
      hideAttachments={inAlbum ?? false}
      pieces={pieces}
      quote={
        quoted &&
        !quoted.hidden && (
          <BubbleQuote quoted={quoted} message={message} myUserId={group.me} onTap={() => group.showMessage(quoted)} />
        )
      }
      onPhotoTap={(tapped, at) => openGroupPhotos(group, tapped, at)}
      onOpenFile={(attachment) => void openFile(app, attachment)}
      onRetry={({ clientMsgId }) => void group.chat.retry(clientMsgId)}
      onRemove={({ clientMsgId }) => void group.chat.discard(clientMsgId)}
      onTickTap={showInfo}
    />
  )
  // Leaves out the swipe, the flash and the pieces below the bubble. It comes after the hooks, so
  // their order is the same in both cases.
  if (inAlbum) return bubble
  // The test id falls back to `clientMsgId` while there is no `id`. `flashed` is first checked
  // against undefined, or a message without an id could match when nothing is to flash.
  return (
    <MessageSwipe
      testId={`v2-reply-target-${message.id || message.clientMsgId}`}
      onReply={actions.reply}
      onInfo={showInfo}
      onMenu={actions.hasMenu ? actions.openMenu : undefined}
      flash={group.flashed !== undefined && group.flashed === message.id}
    >
      {bubble}
      {pieces.under && !group.isProcessingHidden && (
        <div className={styles.under} data-mine={mine || undefined}>
          {pieces.under}
        </div>
      )}
    </MessageSwipe>
  )
})

/*
 * Draws one row of the classic chat and chooses its form. A system-like message becomes a
 * SystemNote, and the rest become bubbles, with MessageBody for the content and MessageMeta handed
 * to it as the end of the words. Either form stands in a MessageFrame with the same menu.
 * `all.starts` decides whether a bubble opens a run of messages and so names its sender.
 */
import { computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useMemo } from 'react'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isSystemLike } from '#data/chat/chat/notices/isSystemLike.ts'
import { piecesOf } from '#features/chat/chat/piecesOf.ts'
import { messageRowKey } from '#features/chat/chat/timelineRows.ts'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import { useApp } from '#l10n/useApp.ts'
import { nameColour } from '#unopened/kit/names/nameColour.ts'
import { MessageBody, type OlderMessageProps } from './MessageBody.tsx'
import { MenuChip, MessageFrame } from './MessageFrame.tsx'
import { MessageMeta } from './MessageMeta.tsx'
import { classicMenu } from './menu.tsx'
import styles from './messages.module.css'
import { SystemNote } from './SystemNote.tsx'

/** A message of the classic chat. */
export const MessageBubble = observer(function MessageBubble({ message, all }: OlderMessageProps) {
  const app = useApp()
  const group = useGroup()
  const key = messageRowKey(message)
  // `starts` is built anew when the list changes, but the row is redrawn only if its own yes or no
  // flips. The key must come from messageRowKey, as it does in the set.
  const isStart = useMemo(() => computed(() => all.starts.has(key)), [all, key]).get()
  const { isQuestion, card } = message.hidden ? {} : piecesOf(message, group, app)
  const question = isQuestion ? card : undefined
  const { hidden, senderId, senderName } = message
  // A question is ruled out first, so a system-like message that has a question card still gets a
  // bubble with that card in it.
  if (!hidden && !question && isSystemLike(message)) {
    return (
      <MessageFrame message={message} menu={classicMenu}>
        <SystemNote message={message} all={all} title="SYSTEM" asking="SAWAAL" photoWord="Photo" />
      </MessageFrame>
    )
  }
  const mine = isMine(message, group.me)
  const isBare = isBarePhoto(message)
  const meta = <MessageMeta message={message} onPhoto={isBare} />
  return (
    <MessageFrame message={message} menu={classicMenu}>
      <article
        className={styles.bubble}
        data-mine={mine || undefined}
        data-start={isStart || undefined}
        data-bare={isBare || undefined}
      >
        {isStart && !mine && !hidden && (
          <p className={styles.sender} style={{ '--name': nameColour(senderId, senderName) } as CSSProperties}>
            {senderName || (question ? 'Support Desk' : 'Anjaan')}
          </p>
        )}
        <MessageBody message={message} all={all} question={question} photoWord="Photo" end={meta} />
        {!hidden && <MenuChip message={message} menu={classicMenu} />}
      </article>
    </MessageFrame>
  )
})

/** One photo and no words: its time stands on it. */
export function isBarePhoto({ hidden, body, attachments, localMediaPaths, sendState }: ChatMessage): boolean {
  // A failed message is never bare, because MessageMeta then shows two buttons in place of the
  // time.
  if (hidden || body || sendState === 'failed') return false
  // Once there are attachments they decide alone: one image is bare, two images or a single PDF
  // are not. Local paths count only while there are none.
  if (attachments.length) return attachments.length === 1 && attachments[0]!.kind === 'image'
  return localMediaPaths.length === 1 && !chatIsPdfPath(localMediaPaths[0]!)
}

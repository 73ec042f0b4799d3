/*
 * Shows the small line that belongs to a message: an optional lead, the time, and for one's own
 * messages a tick. A message that failed gets buttons for sending again and for dropping it
 * instead, and both name it to the group's chat by its `clientMsgId`. Tick follows the chat's
 * `readUpTo` by itself, so progress in reading doesn't redraw the whole line.
 */
import { computed } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useMemo } from 'react'
import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, ClockIcon, DoubleTickIcon, ErrorMarkIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './messages.module.css'

interface Props {
  message: ChatMessage
  /** Before the time: what kind of message it is. */
  lead?: string | undefined
  onPhoto?: boolean
}

/** When it was written, and how far an own message has come; or what can be done when it hasn't gone. */
export const MessageMeta = observer(function MessageMeta({ message, lead, onPhoto }: Props) {
  const { chat, me } = useGroup()
  const { createdAt, sendState, clientMsgId } = message
  if (sendState === 'failed') {
    return (
      <span className={styles.failed}>
        <ErrorMarkIcon width={15} />
        <Tap data-reach testId={`older-again-${clientMsgId}`} onTap={() => chat.retry(clientMsgId)}>
          Dobara bhejo
        </Tap>
        <Tap data-reach testId={`older-drop-${clientMsgId}`} onTap={() => chat.discard(clientMsgId)}>
          Hatao
        </Tap>
      </span>
    )
  }
  return (
    <span className={styles.meta} data-photo={onPhoto || undefined}>
      {lead && `${lead} · `}
      <time dateTime={createdAt.toISOString()}>{formatClock12h(createdAt)}</time>
      {isMine(message, me) && !message.hidden && <Tick message={message} />}
    </span>
  )
})

/** Two of them once everybody else has read it. */
const Tick = observer(function Tick({ message: { sendState, seq } }: { message: ChatMessage }) {
  const t = useTexts(chatTexts)
  const { chat } = useGroup()
  // With `readUpTo` at 7, seq 7 is read and seq 8 is not. The check for more than 0 keeps a
  // message with seq 0 from counting as read while `readUpTo` is 0 as well.
  const isRead = useMemo(() => computed(() => seq > 0 && chat.readUpTo >= seq), [chat, seq]).get()
  // The send state comes first: anything but 'sent' shows the clock, whatever `isRead` says.
  // 'failed' never arrives here, since MessageMeta has returned before.
  const [Icon, label] =
    sendState !== 'sent' ? [ClockIcon, t['upload.queued']] : isRead ? [DoubleTickIcon, t.read] : [CheckIcon, t.sent]
  return (
    <span role="img" aria-label={label} data-read={isRead || undefined}>
      <Icon width={15} />
    </span>
  )
})

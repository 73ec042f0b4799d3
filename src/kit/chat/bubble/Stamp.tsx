/*
 * Draws a message's time and, for an own one, a sign of how far it has come. `tickOf` turns the
 * sending state and the receipt into one of five steps, which choose both icon and spoken label.
 * `slowestOf` compares messages by the same steps, so one stamp can speak for several. `StampRoom`
 * is an empty piece with the same time, to keep the place free in the text.
 */
import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/chat/ChatMessageStatus.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, ClockIcon, DoubleTickIcon, ErrorMarkIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './Stamp.module.css'

type Tick = 'failed' | 'pending' | 'sent' | 'delivered' | 'read'

function tickOf({ sendState }: Pick<ChatMessage, 'sendState'>, receipt: ChatMessageStatus | undefined): Tick {
  // The receipt counts only after sending; every state but "failed" and "sent" is pending.
  if (sendState !== 'sent') return sendState === 'failed' ? 'failed' : 'pending'
  // Without recipients, 0 read of 0 would pass for read by all.
  if (!receipt?.tracked || receipt.recipientCount < 1) return 'sent'
  if (receipt.readCount === receipt.recipientCount) return 'read'
  // It takes all of them to move a step on. With 5 recipients, 5 delivered and 3 read it is
  // "delivered"; with 4 delivered and 3 read it is still "sent".
  return receipt.deliveredCount === receipt.recipientCount ? 'delivered' : 'sent'
}

const icons = {
  failed: ErrorMarkIcon,
  pending: ClockIcon,
  sent: CheckIcon,
  delivered: DoubleTickIcon,
  read: DoubleTickIcon,
}

/** The one of several messages that has come least far. */
export function slowestOf(
  messages: readonly ChatMessage[],
  receiptOf: (message: ChatMessage) => ChatMessageStatus | undefined,
): ChatMessage {
  // From the least far to the farthest; the place in this list is what gets compared, so the order
  // matters.
  const order: readonly Tick[] = ['failed', 'pending', 'sent', 'delivered', 'read']
  const place = (message: ChatMessage) => order.indexOf(tickOf(message, receiptOf(message)))
  // Of equals the earlier message stays, as only a smaller place replaces it. The list must not be
  // empty: `reduce` has no starting value here and would throw.
  return messages.reduce((slowest, message) => (place(message) < place(slowest) ? message : slowest))
}

interface Props {
  message: ChatMessage
  mine: boolean
  receipt?: ChatMessageStatus | undefined
  onTickTap?: (() => void) | undefined
  onPhoto?: boolean
}

/** When it was written, and how far an own message has come. */
export function Stamp({ message, mine, receipt, onTickTap, onPhoto }: Props) {
  const t = useTexts(chatTexts)
  const { notSent } = useTexts(commonTexts)
  const tick = tickOf(message, receipt)
  const { sendState, clientMsgId, localMediaPaths } = message
  // Gives the sign a test id of its own while an own message with local files is not yet sent.
  const isFileOnItsWay = mine && sendState !== 'sent' && localMediaPaths.length > 0
  // All labels are built at once, so the key has to exist for "sent" and "failed", too. "queued"
  // fills in for them and isn't shown, because their tick is never "pending".
  const pending = sendState === 'sent' || sendState === 'failed' ? 'queued' : sendState
  const labels = {
    failed: notSent,
    pending: t[`upload.${pending}`],
    sent: t.sent,
    delivered: t.delivered,
    read: t.read,
  }
  const Icon = icons[tick]
  const icon = <Icon className={styles.tick} data-tick={tick} width={15} />
  // The sign is a button only for an own message that has been sent and has a handler. Otherwise
  // it is an image with the same label.
  return (
    <span className={styles.stamp} data-photo={onPhoto || undefined} data-testid={`v2-stamp-${message.id}`}>
      <time dateTime={message.createdAt.toISOString()} data-testid={`v2-time-${message.id}`}>
        {formatClock12h(message.createdAt)}
      </time>
      {mine &&
        (onTickTap && sendState === 'sent' ? (
          <Tap className={styles.button} aria-label={labels[tick]} onTap={onTickTap} testId={`v2-tick-${message.id}`}>
            {icon}
          </Tap>
        ) : (
          <span
            role="img"
            aria-label={labels[tick]}
            data-testid={isFileOnItsWay ? `photo-delivery-${clientMsgId}` : undefined}
          >
            {icon}
          </span>
        ))}
    </span>
  )
}

/** Takes the stamp's room in the last line of a text, so that nothing has to be measured. */
export const StampRoom = ({ time, mine }: { time: Date; mine: boolean }) => (
  <span className={styles.room} data-mine={mine || undefined} data-time={formatClock12h(time)} />
)

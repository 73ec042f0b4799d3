import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import type { ChatMessageStatus } from '#data/chat/ChatMessageStatus.ts'
import { chatTexts } from '#data/chat/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, ClockIcon, DoubleTickIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './Stamp.module.css'

type Tick = 'pending' | 'sent' | 'delivered' | 'read'

export function tickOf({ sendState }: Pick<ChatMessage, 'sendState'>, receipt: ChatMessageStatus | undefined): Tick {
  if (sendState !== 'sent') return 'pending'
  if (!receipt?.tracked || receipt.recipientCount < 1) return 'sent'
  if (receipt.readCount === receipt.recipientCount) return 'read'
  return receipt.deliveredCount === receipt.recipientCount ? 'delivered' : 'sent'
}

const icons = { pending: ClockIcon, sent: CheckIcon, delivered: DoubleTickIcon, read: DoubleTickIcon }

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
  const { sending } = useTexts(commonTexts)
  const tick = tickOf(message, receipt)
  const labels = { pending: t['upload.queued'], sent: t.sent, delivered: t.delivered, read: t.read }
  const Icon = icons[tick]
  const icon = <Icon className={styles.tick} data-tick={tick} width={15} height={15} aria-hidden="true" />
  const isOnItsWay = mine && message.sendState !== 'sent' && message.localMediaPaths.length > 0
  return (
    <span className={styles.stamp} data-photo={onPhoto || undefined} data-testid={`v2-stamp-${message.id}`}>
      {isOnItsWay && <span className={styles.way}>{sending}</span>}
      <time dateTime={message.createdAt.toISOString()} data-testid={`v2-time-${message.id}`}>
        {formatClock12h(message.createdAt)}
      </time>
      {mine &&
        (onTickTap && message.sendState === 'sent' ? (
          <Tap className={styles.button} aria-label={labels[tick]} onTap={onTickTap} testId={`v2-tick-${message.id}`}>
            {icon}
          </Tap>
        ) : (
          <span role="img" aria-label={labels[tick]}>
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

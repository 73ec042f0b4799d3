import { observer } from 'mobx-react-lite'
import { Fragment } from 'react'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { isMine } from '#kit/chat/bubble/BubbleProps.ts'
import styles from './UnderMessage.module.css'
import { useGroup } from './useGroup.ts'

/** What subjects put under a message. Drawn by itself: what they look up in the group may change with each message. */
export const UnderMessage = observer(function UnderMessage({ message }: { message: ChatMessage }) {
  const group = useGroup()
  if (group.isProcessingHidden) return null
  return (
    <div className={styles.under} data-mine={isMine(message, group.me) || undefined}>
      {group.parts.map(({ name, under }) => (
        <Fragment key={name}>{under?.(message)}</Fragment>
      ))}
    </div>
  )
})

import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { useGroup } from '#features/chat/chat/useGroup.ts'
import { MessageSwipe } from '#kit/chat/MessageSwipe.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { type MenuWords, openOlderMenu } from './menu.tsx'
import styles from './messages.module.css'

interface MenuProps {
  message: ChatMessage
  menu: MenuWords
}

/** Around a message: held, or clicked with the right button, it shows what can be done with it. */
export const MessageFrame = observer(function MessageFrame({
  message,
  menu,
  children,
}: MenuProps & { children: ReactNode }) {
  const app = useApp()
  const group = useGroup()
  return (
    <MessageSwipe
      testId={`older-message-${message.id || message.clientMsgId}`}
      onMenu={message.hidden ? undefined : () => void openOlderMenu(app, group, message, menu)}
      flash={group.flashed !== undefined && group.flashed === message.id}
    >
      <div className={styles.row}>{children}</div>
    </MessageSwipe>
  )
})

/** The same for whoever has a mouse, beside the bubble in which it stands. */
export function MenuChip({ message, menu }: MenuProps) {
  const app = useApp()
  const group = useGroup()
  return (
    <Tap className={styles.chip} aria-label="Message ka menu" onTap={() => openOlderMenu(app, group, message, menu)}>
      <OpenIcon width={17} />
    </Tap>
  )
}

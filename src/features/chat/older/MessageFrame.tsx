import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { MessageSwipe } from '#kit/chat/MessageSwipe.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { useGroup } from '../useGroup.ts'
import styles from './messages.module.css'
import { type MenuWords, openOlderMenu } from './olderMenu.tsx'

interface Props {
  message: ChatMessage
  menu: MenuWords
  /** Whoever has a mouse also finds the menu by a button. */
  hasChip?: boolean
  children: ReactNode
}

/** Around a message: held, or clicked with the right button, it shows what can be done with it. */
export const MessageFrame = observer(function MessageFrame({ message, menu, hasChip, children }: Props) {
  const app = useApp()
  const group = useGroup()
  const openMenu = message.hidden ? undefined : () => void openOlderMenu(app, group, message, menu)
  return (
    <MessageSwipe
      testId={`older-message-${message.id || message.clientMsgId}`}
      onMenu={openMenu}
      flash={group.flashed !== undefined && group.flashed === message.id}
    >
      <div className={styles.row}>
        {children}
        {hasChip && openMenu && (
          <Tap className={styles.chip} aria-label="Message ka menu" onTap={openMenu}>
            <OpenIcon width={17} height={17} aria-hidden="true" />
          </Tap>
        )}
      </div>
    </MessageSwipe>
  )
})

import type { ReactNode } from 'react'
import { definePiece } from '#kit/stack/definePiece.tsx'
import styles from './InboxPane.module.css'

const ChosenChat = definePiece(() => import(`./ChosenChat.tsx`))

/** The list and the chosen chat side by side. While there is no room for both, the chat is hidden. */
export const InboxPane = ({ list, isNarrow }: { list: ReactNode; isNarrow: boolean }) => (
  <div className={styles.panes} data-narrow={isNarrow || undefined}>
    <div className={styles.list}>{list}</div>
    <ChosenChat />
  </div>
)

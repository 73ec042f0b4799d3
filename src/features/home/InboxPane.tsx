import type { ReactNode } from 'react'
import { definePiece } from '#kit/stack/definePiece.tsx'
import styles from './InboxPane.module.css'

const ChosenChat = definePiece(() => import(`./ChosenChat.tsx`))

/** The list and the chosen chat side by side. */
export const InboxPane = ({ list }: { list: ReactNode }) => (
  <div className={styles.panes}>
    <div className={styles.list}>{list}</div>
    <ChosenChat />
  </div>
)

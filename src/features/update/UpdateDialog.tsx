import type { ReactNode } from 'react'
import SystemUpdate from '~icons/ic/baseline-system-update'
import styles from './UpdateDialog.module.css'

interface Props {
  title: string
  text: string
  /** Below the text. */
  notes?: ReactNode
  actions: ReactNode
}

/** What both dialogs about a newer version look like. */
export const UpdateDialog = ({ title, text, notes, actions }: Props) => (
  <div className={styles.dialog}>
    <h2>
      <SystemUpdate />
      {title}
    </h2>
    <p>{text}</p>
    {notes}
    <div className={styles.actions}>{actions}</div>
  </div>
)

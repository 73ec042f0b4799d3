import type { ReactNode } from 'react'
import type { LookName } from '#kit/theme/LookName.ts'
import styles from './AskView.module.css'

/** What a dialog stands on, with its heading. A small form goes in here; a question has `confirm`. */
export const DialogFrame = ({ title, look, children }: { title?: ReactNode; look?: LookName; children: ReactNode }) => (
  <div className={styles.dialog} data-look={look}>
    {title && <h2 className={styles.title}>{title}</h2>}
    {children}
  </div>
)

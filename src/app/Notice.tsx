import type { ReactNode } from 'react'
import styles from './Notice.module.css'

/** A page that only says something. */
export const Notice = ({ title, children }: { title: string; children?: ReactNode }) => (
  <div className={styles.notice}>
    <h1>{title}</h1>
    {children}
  </div>
)

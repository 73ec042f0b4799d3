import type { ReactNode } from 'react'
import styles from './PageFoot.module.css'

interface Props {
  /** Without the line above it. */
  isPlain?: boolean
  children: ReactNode
}

/** What stays below a page, as its `bottom`: the button for which one has come, and what is wrong. */
export const PageFoot = ({ isPlain, children }: Props) => (
  <div className={styles.foot} data-plain={isPlain || undefined}>
    {children}
  </div>
)

import type { CSSProperties, ReactNode } from 'react'
import styles from './SideBySide.module.css'

interface Props {
  /** In pixels: where less is left for each, they stand below each other. */
  min?: number
  children: ReactNode
}

/** Buttons, fields or figures of one width, as many in a row as fit. */
export const SideBySide = ({ min = 130, children }: Props) => (
  <div className={styles.row} style={{ '--min': `${min}px` } as CSSProperties}>
    {children}
  </div>
)

import type { CSSProperties, ReactNode } from 'react'
import styles from './SideBySide.module.css'

interface Props {
  /** In pixels, beside letters of the usual size: where less is left for each, they stand below each other. */
  min?: number
  /** The same where a word or an amount needs more than its part, as with large letters: half a figure misleads. */
  keepsWords?: boolean
  children: ReactNode
}

/** Buttons, fields or figures of one width, as many in a row as fit. */
export const SideBySide = ({ min = 130, keepsWords, children }: Props) => (
  <div className={keepsWords ? styles.words : styles.row} style={{ '--min': `${min / 16}rem` } as CSSProperties}>
    {children}
  </div>
)

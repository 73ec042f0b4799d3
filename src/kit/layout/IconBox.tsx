import type { CSSProperties, ReactNode } from 'react'
import styles from './IconBox.module.css'

interface Props {
  icon: ReactNode
  /** Its colour, and the ground's. */
  tone?: string | undefined
  fill?: string | undefined
}

/** What an older list's row or card is about, in front of its words. */
export const IconBox = ({ icon, tone, fill }: Props) => (
  <span className={styles.box} style={{ color: tone, backgroundColor: fill } as CSSProperties}>
    {icon}
  </span>
)

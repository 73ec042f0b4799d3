import type { CSSProperties, ReactNode } from 'react'
import styles from './IconBox.module.css'

interface Props {
  icon: ReactNode
  /** Its colour, and the ground's. */
  tone?: string | undefined
  fill?: string | undefined
  isRound?: boolean
}

/** What an older list's row or card is about, in front of its words. */
export const IconBox = ({ icon, tone, fill, isRound }: Props) => (
  <span
    className={styles.box}
    data-round={isRound || undefined}
    style={{ color: tone, backgroundColor: fill } as CSSProperties}
  >
    {icon}
  </span>
)

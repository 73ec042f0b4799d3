import type { ReactNode } from 'react'
import styles from './Badged.module.css'

/** An icon with something at its corner, such as a count. */
export const Badged = ({ badge, children }: { badge: ReactNode; children: ReactNode }) => (
  <span className={styles.badged}>
    {children}
    <span className={styles.corner}>{badge}</span>
  </span>
)

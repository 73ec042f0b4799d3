import type { ReactNode } from 'react'
import styles from './BvFocusRing.module.css'

/** Frames what it holds while the focus is inside. */
export const BvFocusRing = ({ radius, children }: { radius: number; children: ReactNode }) => (
  <div className={styles.ring} style={{ borderRadius: radius }}>
    {children}
  </div>
)

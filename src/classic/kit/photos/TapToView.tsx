import type { ReactNode } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import styles from './TapToView.module.css'

interface Props {
  testId: string
  onTap: (() => unknown) | undefined
  /** The photo, 120 pixels high. */
  children: ReactNode
}

/** A photo among an older screen's details. It opens when it is tapped, and says so. */
export const TapToView = ({ testId, onTap, children }: Props) => (
  <Tap className={styles.picture} testId={testId} onTap={onTap}>
    {children}
    <span className={styles.badge}>Tap to view</span>
  </Tap>
)

import type { CSSProperties, ReactNode } from 'react'
import styles from './IconButton.module.css'
import { Tap, type TapProps } from './Tap.tsx'

interface Props extends Omit<TapProps, 'className' | 'style' | 'children' | 'aria-label' | 'title'> {
  /** Read aloud, and shown to whoever rests on it. */
  label: string
  icon: ReactNode
  /** Its colour. */
  tone?: string
}

/** A picture to tap: what a page can do besides, in its bar or at the end of a row. */
export const IconButton = ({ label, icon, tone, ...tap }: Props) => (
  <Tap {...tap} className={styles.button} style={{ '--icon': tone } as CSSProperties} aria-label={label} title={label}>
    {icon}
  </Tap>
)

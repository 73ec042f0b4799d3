import type { CSSProperties, ReactNode } from 'react'
import styles from './Amount.module.css'

interface Props {
  text: string
  /** Its colour. */
  tone?: string | undefined
  /** Below it: a state, or what is left. */
  children?: ReactNode
}

/** The amount at the end of a `Row`. */
export const Amount = ({ text, tone, children }: Props) => (
  <span className={styles.side}>
    <span className={styles.amount} style={{ '--tone': tone } as CSSProperties}>
      {text}
    </span>
    {children}
  </span>
)

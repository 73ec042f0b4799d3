import type { CSSProperties, ReactNode } from 'react'
import styles from './SummaryCard.module.css'

interface Props {
  label: string
  value: string
  icon: ReactNode
  /** The colour of the value and the icon. */
  color: string
  testId?: string
}

/** One of several figures of a sales page, each with its own colour. */
export const SummaryCard = ({ label, value, icon, color, testId }: Props) => (
  <div className={styles.tile} data-look="older" style={{ '--tone': color } as CSSProperties} data-testid={testId}>
    <p className={styles.head}>
      <span className={styles.label} data-lines="2">
        {label}
      </span>
      <span className={styles.icon} aria-hidden="true">
        {icon}
      </span>
    </p>
    <b className={styles.value}>{value}</b>
  </div>
)

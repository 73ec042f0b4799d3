import type { ReactNode } from 'react'
import styles from './TotalCard.module.css'

interface Props {
  label: string
  amount: string
  /** `warn` for what is due, `bad` for what is missing. */
  tone?: 'warn' | 'bad' | undefined
  testId?: string
  /** What it consists of. */
  children?: ReactNode
}

/** The figure for which one has opened the page, above all others. */
export const TotalCard = ({ label, amount, tone, testId, children }: Props) => (
  <section className={styles.total} data-tone={tone} data-testid={testId}>
    <span className={styles.label}>{label}</span>
    <span className={styles.amount}>{amount}</span>
    {children}
  </section>
)

import type { ReactNode } from 'react'
import styles from './PeriodSummary.module.css'

interface Figure {
  readonly label: string
  readonly value: string
  readonly icon?: ReactNode
  readonly testId: string
}

interface Props {
  /** From one colour to the other. */
  colours: readonly [from: string, to: string]
  title?: string
  total: string
  totalTestId: string
  /** Below the total: what it is. */
  caption: string
  figures: readonly Figure[]
  children?: ReactNode
}

/** What some days come to, on top of an older page. */
export const PeriodSummary = ({ colours, title, total, totalTestId, caption, figures, children }: Props) => (
  <section className={styles.summary} style={{ backgroundImage: `linear-gradient(135deg, ${colours.join(', ')})` }}>
    {title && <p>{title}</p>}
    <strong data-testid={totalTestId}>{total}</strong>
    <p>{caption}</p>
    <dl>
      {figures.map(({ label, value, icon, testId }) => (
        <div key={label}>
          <dt>
            {icon}
            {label}
          </dt>
          <dd data-testid={testId}>{value}</dd>
        </div>
      ))}
    </dl>
    {children}
  </section>
)

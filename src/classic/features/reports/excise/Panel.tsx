/*
 * Draws titled cards and rows of coloured figures from plain props, with no state of its own. The
 * tone reaches the stylesheet as the custom property --tone.
 */
import type { CSSProperties, ReactNode } from 'react'
import { Card } from '#kit/layout/Card.tsx'
import styles from './excise.module.css'

interface Props {
  title?: string
  /**
   * Drawn inside the heading, so it doesn't appear without a title.
   */
  icon?: ReactNode
  /** Of the icon. */
  tone?: string
  testId?: string
  children: ReactNode
}

/** What belongs together on a page, under its title. */
export const Panel = ({ title, icon, tone, testId, children }: Props) => (
  <Card radius={12} testId={testId}>
    <div className={styles.panel} style={{ '--tone': tone } as CSSProperties}>
      {title && (
        <h2>
          {icon}
          {title}
        </h2>
      )}
      {children}
    </div>
  </Card>
)

interface Figure {
  /**
   * Also the React key, so two figures of one row can't share a label.
   */
  readonly label: string
  readonly value: string
  readonly tone?: string
  readonly testId?: string
}

/** Side by side, each in its colour. */
export const Figures = ({ items, isBig }: { items: readonly Figure[]; isBig?: boolean }) => (
  <div className={styles.figures} data-big={isBig || undefined}>
    {items.map(({ label, value, tone, testId }) => (
      <div key={label} data-testid={testId}>
        <b style={{ color: tone }}>{value}</b>
        <small>{label}</small>
      </div>
    ))}
  </div>
)

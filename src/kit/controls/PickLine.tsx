import type { ReactNode } from 'react'
import styles from './PickLine.module.css'

interface Props {
  /** Several can be ticked, or one of them all. */
  many?: boolean
  /** The same for all lines of which one is chosen. */
  group: string
  isPicked: boolean
  disabled?: boolean
  onPick: () => void
  testId: string
  title: ReactNode
  sub?: string | undefined
}

/** A line with a border that can be chosen. */
export const PickLine = ({ many, group, isPicked, disabled, onPick, testId, title, sub }: Props) => (
  <label className={styles.line}>
    <input
      type={many ? 'checkbox' : 'radio'}
      name={group}
      className={styles.mark}
      checked={isPicked}
      disabled={disabled}
      onChange={onPick}
      data-testid={testId}
    />
    <span>
      <span className={styles.title}>{title}</span>
      {sub && <span className={styles.sub}>{sub}</span>}
    </span>
  </label>
)

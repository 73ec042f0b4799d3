import type { ReactNode } from 'react'
import styles from './CheckRow.module.css'

interface CheckRowProps {
  checked: boolean
  onChange: (checked: boolean) => void
  disabled?: boolean
  /** It had to be ticked. */
  isWrong?: boolean
  testId?: string
  children: ReactNode
}

/** A box to tick. Its whole row can be tapped. */
export const CheckRow = ({ checked, onChange, disabled, isWrong, testId, children }: CheckRowProps) => (
  <label className={styles.row}>
    <input
      type="checkbox"
      className={styles.box}
      data-testid={testId}
      checked={checked}
      disabled={disabled}
      aria-invalid={isWrong || undefined}
      onChange={(event) => onChange(event.target.checked)}
    />
    <span>{children}</span>
  </label>
)

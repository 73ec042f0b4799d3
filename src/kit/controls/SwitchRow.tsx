import type { ReactNode } from 'react'
import styles from './SwitchRow.module.css'

interface Props {
  icon?: ReactNode
  label: string
  /** What it means, in smaller letters. */
  sub?: string
  isOn: boolean
  onChange: (isOn: boolean) => void
  disabled?: boolean
  /** Two of them share a row: the words stand below, and its colour says that it is on. */
  isCard?: boolean
  testId?: string
}

/** Something that is on or off. Its whole row can be tapped. */
export const SwitchRow = ({ icon, label, sub, isOn, onChange, disabled, isCard, testId }: Props) => (
  <label className={styles.row} data-card={isCard || undefined}>
    {icon && <span className={styles.icon}>{icon}</span>}
    <span className={styles.label}>
      {label}
      {sub && <span className={styles.sub}>{sub}</span>}
    </span>
    <input
      type="checkbox"
      role="switch"
      aria-checked={isOn}
      className={styles.switch}
      data-testid={testId}
      checked={isOn}
      disabled={disabled}
      onChange={(event) => onChange(event.target.checked)}
    />
  </label>
)

import type { ReactNode } from 'react'
import { CheckRow } from '../controls/CheckRow.tsx'
import styles from './CheckList.module.css'

interface CheckItem {
  readonly id: string
  readonly title: string
  readonly sub?: string
  readonly checked: boolean
  /** It stays as it is. */
  readonly locked?: boolean
  readonly testId: string
}

interface Props {
  items: readonly CheckItem[]
  /** In place of rows. */
  empty?: ReactNode
  disabled?: boolean
  onToggle: (id: string) => void
  testId?: string
}

/** A box with rows to tick. It shows about five and a half, so that one sees that there are more. */
export const CheckList = ({ items, empty, disabled, onToggle, testId }: Props) => (
  <div className={styles.box} data-testid={testId}>
    {items.map(({ id, title, sub, checked, locked, testId }) => (
      <CheckRow
        key={testId}
        checked={checked}
        disabled={disabled || locked || false}
        testId={testId}
        onChange={() => onToggle(id)}
      >
        {title}
        {sub && <span className={styles.sub}>{sub}</span>}
      </CheckRow>
    ))}
    {empty && <p className={styles.empty}>{empty}</p>}
  </div>
)

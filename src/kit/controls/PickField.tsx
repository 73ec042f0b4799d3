import { useId } from 'react'
import { OpenIcon } from '#kit/icons.ts'
import type { LookName } from '#kit/theme/LookName.ts'
import styles from './Field.module.css'
import pickStyles from './PickField.module.css'
import { Tap } from './Tap.tsx'

interface PickFieldProps {
  label: string
  /** Behind the label: "*". */
  note?: string
  value?: string | undefined
  /** Stands there until something is chosen. */
  hint: string
  /** The newer screens' unless said. */
  look?: LookName
  testId?: string
  /** Opens the list. Without it the field is disabled. */
  onTap?: (() => unknown) | undefined
}

/** Looks like a field, and opens a list to choose from. */
export function PickField({ label, note, value, hint, look = 'v2', testId, onTap }: PickFieldProps) {
  const id = useId()
  return (
    <div className={`${styles.field} ${styles[look] ?? ''}`} data-look={look}>
      <span id={id} className={styles.label}>
        {label}
        {note && <span className={styles.note}> {note}</span>}
      </span>
      <Tap
        className={`${styles.box} ${pickStyles.box}`}
        data-grows
        aria-haspopup="dialog"
        aria-labelledby={`${id} ${id}-value`}
        testId={testId}
        onTap={onTap}
      >
        <span id={`${id}-value`} className={pickStyles.value} data-empty={!value || undefined}>
          {value || hint}
        </span>
        <OpenIcon />
      </Tap>
    </div>
  )
}

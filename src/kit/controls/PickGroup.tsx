import type { ReactNode } from 'react'
import styles from './PickGroup.module.css'

/** `PickLine`s, or other choices, under the question that they answer. */
export const PickGroup = ({ label, children }: { label: string; children: ReactNode }) => (
  <fieldset className={styles.group}>
    <legend className={styles.label}>{label}</legend>
    {children}
  </fieldset>
)

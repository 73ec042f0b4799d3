import type { ReactNode } from 'react'
import { ChoiceChips, type ChoiceChipsProps } from './ChoiceChips.tsx'
import styles from './ChoiceField.module.css'

interface GroupProps {
  label: string
  /** Under the label. */
  explained?: string
  children: ReactNode
}

/** Anything in a form that is no field, under a label like theirs. */
export const FieldGroup = ({ label, explained, children }: GroupProps) => (
  <div className={styles.group}>
    <h2 className={styles.label}>{label}</h2>
    {explained && <p className={styles.explained}>{explained}</p>}
    {children}
  </div>
)

interface Props<Value> extends Omit<ChoiceChipsProps<Value>, 'label' | 'scroll' | 'look'> {
  label: string
  explained?: string
  /** `outlined`, where several stand together. */
  look?: 'form' | 'outlined'
}

/** One of a few, in a form. For many there is `PickField`. */
export const ChoiceField = <Value extends string | number>({
  label,
  explained,
  look = 'form',
  ...choice
}: Props<Value>) => (
  <FieldGroup label={label} explained={explained}>
    <ChoiceChips {...choice} look={look} label={label} />
  </FieldGroup>
)

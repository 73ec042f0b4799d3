import type { InputHTMLAttributes } from 'react'
import type { Note } from '#data/money/cash/count/CountedNotes.ts'
import { CountInput } from '#kit/controls/CountInput.tsx'
import styles from './NoteCountField.module.css'

interface Props extends Pick<InputHTMLAttributes<HTMLInputElement>, 'maxLength' | 'disabled' | 'enterKeyHint'> {
  note: Note
  /** For screen readers. */
  label: string
  value: string
  onType: (count: string) => void
  onKeyDown?: InputHTMLAttributes<HTMLInputElement>['onKeyDown']
}

/**
 * The field for how many there are of one note. It fills the width of the element around it, which has to be a block.
 */
export const NoteCountField = ({ note, label, ...native }: Props) => (
  <CountInput
    {...native}
    className={styles.field}
    aria-label={label}
    placeholder="0"
    data-testid={`cash-note-${note}`}
  />
)

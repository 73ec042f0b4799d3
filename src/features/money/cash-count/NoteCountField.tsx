import type { InputHTMLAttributes } from 'react'
import type { Note } from '#data/money/cash/count/CountedNotes.ts'
import { filterTyped, keepAccepted } from '#kit/controls/typedText.ts'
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
export const NoteCountField = ({ note, label, onType, ...native }: Props) => (
  <input
    {...native}
    className={styles.field}
    aria-label={label}
    inputMode="numeric"
    placeholder="0"
    autoComplete="off"
    data-testid={`cash-note-${note}`}
    onChange={({ target }) => onType(keepAccepted(target, (text) => filterTyped('whole', text)))}
  />
)

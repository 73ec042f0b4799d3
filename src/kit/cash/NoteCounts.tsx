import { observer } from 'mobx-react-lite'
import { memo } from 'react'
import { formatRupees } from '#core/money/rupees.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { CountInput } from '../controls/CountInput.tsx'
import styles from './NoteCounts.module.css'

interface Shared<Note extends number> {
  /** Missing while the counts are only looked at. The same function each time, or a digit would wait for all rows. */
  onType: ((note: Note, text: string) => void) | undefined
  maxLength?: number | undefined
  disabled?: boolean
  /** What its field is called for who hears it, given "₹500". */
  labelOf?: (note: string) => string
  /** Of the fields: "night-note" makes "night-note-500". */
  testId: string
  rowTestId?: string
}

interface Props<Note extends number> extends Shared<Note> {
  notes: readonly Note[]
  /** What the first column is called, for a list of coins alone. */
  head?: string | undefined
  /** What stands in the field of each. */
  textOf: (note: Note) => string
}

const rupees = (amount: number) => formatRupees(amount, { paise: 'cut' })

/** Counts notes: each with its field, and what they make. */
export const NoteCounts = observer(function NoteCounts<Note extends number>(props: Props<Note>) {
  const { notes, head, textOf, ...shared } = props
  const { configText } = useApp().get(Bhasha)
  return (
    <div>
      <div className={`${styles.row} ${styles.heads}`} data-heads>
        <span>{head ?? configText('count.note_header')}</span>
        <span>{configText('count.quantity_header')}</span>
        <span>{configText('count.amount_header')}</span>
      </div>
      {notes.map((note) => (
        <NoteRow key={note} {...(shared as unknown as Shared<number>)} note={note} text={textOf(note)} />
      ))}
    </div>
  )
}) as <Note extends number>(props: Props<Note>) => React.ReactNode

/** Drawn only when its own count changes. */
const NoteRow = memo(function NoteRow(props: Shared<number> & { note: number; text: string }) {
  const { note, text, onType, labelOf, testId, rowTestId, ...native } = props
  const { configText } = useApp().get(Bhasha)
  const name = rupees(note)
  const count = typedCount(text) ?? 0
  return (
    <div className={styles.row} data-testid={rowTestId && `${rowTestId}-${note}`}>
      <span className={styles.note}>{name}</span>
      {onType ? (
        <span>
          <CountInput
            {...native}
            className={styles.field}
            aria-label={labelOf?.(name) ?? `${name}, ${configText('count.quantity_header')}`}
            placeholder="0"
            value={text}
            data-testid={`${testId}-${note}`}
            onType={(typed) => onType(note, typed)}
          />
        </span>
      ) : (
        <span>{count}</span>
      )}
      <span className={styles.amount} data-none={!count || undefined}>
        {rupees(note * count)}
      </span>
    </div>
  )
})

/*
 * Draws a numeric field for each note and writes what is typed straight into that note's
 * NightInput. The order of the map is the order on the screen.
 */
import { observer } from 'mobx-react-lite'
import { V2Field } from '#kit/controls/Field.tsx'
import type { NightInput } from './NightReviewState.ts'
import styles from './night.module.css'

/** How many there are of each note. */
export const NightNotes = ({ notes }: { notes: ReadonlyMap<number, NightInput> }) => (
  <div className={styles.notes}>
    {[...notes].map(([note, count]) => (
      <NoteCount key={note} note={note} count={count} />
    ))}
  </div>
)

/**
 * An observer for each note: typing redraws this field, not the list.
 */
const NoteCount = observer(function NoteCount({ note, count }: { note: number; count: NightInput }) {
  return (
    <V2Field
      isBeside
      label={`₹${note}`}
      hint="0"
      keyboard="numeric"
      filter="whole"
      maxLength={7}
      value={count.text}
      testId={`night-note-${note}`}
      onChange={count.type}
    />
  )
})

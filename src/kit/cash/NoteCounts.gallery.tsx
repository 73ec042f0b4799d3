/*
 * Shows the note counter twice over the same counts: one to type in, one only to look at, which
 * follows the first.
 */
import { useCallback, useState } from 'react'
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { V2FormCard } from '../layout/Card.tsx'
import { NoteCounts } from './NoteCounts.tsx'

export default function NoteCountsGallery() {
  // Extremes: seven digits, as many as maxLength allows, and a zero, whose amount is marked as
  // none.
  const [typed, setTyped] = useState<Readonly<Record<number, string>>>({ 2000: '9999999', 500: '40', 10: '0' })
  // Stays the same function, so that a digit redraws only its own memoised row.
  const type = useCallback((note: number, text: string) => setTyped((before) => ({ ...before, [note]: text })), [])
  const textOf = (note: number) => typed[note] ?? ''
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      <V2FormCard>
        <NoteCounts notes={NIGHT_NOTES} textOf={textOf} onType={type} maxLength={7} testId="note" />
      </V2FormCard>
      <V2FormCard>
        <NoteCounts notes={[2000, 500]} textOf={textOf} onType={undefined} testId="counted" />
      </V2FormCard>
    </div>
  )
}

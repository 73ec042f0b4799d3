/*
 * Shows the card of an approved day in three states, side by side with working countdowns. Each
 * card is built by the same reader from raw fields, and all three share one envelope and one
 * undoing flag. Pressing undo on one therefore changes the buttons of all that still have one.
 */
import { useState } from 'react'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readApprovalCard } from '#data/papers/evidence/approvalRecords.ts'
import { useApp } from '#l10n/useApp.ts'
import { DarjCard } from './DarjCard.tsx'

/** Approved days: one that can be taken back, one that can't any more in a few seconds, and one that never could. */
export default function DarjCardGallery() {
  const { clock } = useApp().platform
  // Read once and kept: a new time at each redraw would move the deadlines along and give the
  // countdown another key, so it would start over and not run down.
  const [now] = useState(() => clock.now())
  const [undoing, setUndoing] = useState(false)
  const inSeconds = (seconds: number) => new Date(now.getTime() + seconds * 1000).toISOString()
  // The given fields are spread last, so they replace the usual ones: the third card's nulls take
  // both names away. Without undo_until it has no countdown at all.
  const day = (fields: object) =>
    readApprovalCard(
      new JsonFields({
        trading_date: inSeconds(-86_400),
        lane: 'green',
        submitted_by: { id: '6', name: 'Suresh Yadav' },
        approved_by: { id: '3', name: 'Vikram Rao' },
        approved_at: inSeconds(-240),
        ...fields,
      }),
    )
  const shared = { envelope: { serverTime: now, clockSkewSec: 0 }, undoing }
  // Stands in for a request: the button is without its tap for two seconds, then the card is as
  // before.
  const undo = async () => {
    setUndoing(true)
    await clock.wait(2000)
    setUndoing(false)
  }
  return (
    <main style={{ display: 'grid', gap: 12, paddingBlock: 12 }}>
      <DarjCard {...shared} card={day({ undo_until: inSeconds(75) })} lines={64} amount={41_250.5} onUndo={undo} />
      <DarjCard {...shared} card={day({ undo_until: inSeconds(6) })} amount={9800} onUndo={undo} />
      <DarjCard {...shared} card={day({ submitted_by: null, approved_by: null })} onUndo={undo} />
    </main>
  )
}

/*
 * Offers a button for each shape of the question whether something is written already, and shows
 * the ids that were answered. The samples cover a bill, a closed day, goods without a sum, and one
 * or twelve entries that match in part or in full. Days and times are counted back from the app's
 * clock, so they stay recent whenever the page is opened.
 */
import { useState } from 'react'
import { sumRupees } from '#core/money/rupees.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import type { AskedWritten } from '#core/pending/WrittenQuestion.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { useApp } from '#l10n/useApp.ts'
import { Button } from '../controls/Button.tsx'
import { askWritten } from './askWritten.tsx'

const names = ['Vikram Rao', 'वेंकटेश्वर राव सुब्रह्मण्यम रामचंद्रन', 'Suresh']
const heads = ['Tea', 'Rent of the godown behind the old bus stand', 'Diesel', 'चाय-नाश्ता']

/** The question whether something is written already, as forms ask it. */
export default function WrittenGallery() {
  const app = useApp()
  // An empty list of answers shows as an empty text, not as 'closed': `??` steps in only for null
  // and undefined.
  const [answer, setAnswer] = useState('nothing yet')
  const now = app.platform.clock.now()
  const today = phoneToday(now)
  // Each entry is an hour older and 45.5 dearer than the one before: 120, 165.5, 211. Four heads
  // and three names pair up differently in all twelve rows.
  const rows = (n: number): WrittenEntry[] =>
    Array.from({ length: n }, (_, at) => ({
      id: `${at}`,
      amount: 120 + at * 45.5,
      details: [heads[at % 4], names[at % 3]],
      at: new Date(now.getTime() - at * 3_600_000),
      isOwn: at % 3 === 0,
    }))
  const night = (there: WrittenEntry[], amount: number): AskedWritten => ({
    mine: { amount },
    there,
    // What remains after the chosen entries: 300 less the one row of 120 leaves 180. All twelve
    // rows come to 4443, more than 2300, so the result stops at 0.
    rest: (same) => Math.max(0, sumRupees([amount, ...same.map((one) => -(one.amount ?? 0))])),
  })
  // Used for both sides of 'one bill', so that amount, number and goods agree.
  const bill = { amount: 178_214, number: 'INV-75327', goods: new Map([['1', 48]]) }
  const asked: Record<string, AskedWritten> = {
    'one bill': {
      mine: bill,
      there: [{ ...bill, id: '1', details: ['INV-75321', 'Suresh'], day: addDays(today, -1) }],
    },
    'one closed day': { mine: { amount: 5000 }, there: [{ id: 'day', details: ['The sale of this day is closed'] }] },
    'goods without a sum': {
      mine: { goods: bill.goods },
      there: [{ id: '1', goods: bill.goods, details: ['Balaji Wines Main Road', 'Vikram Rao'], day: today }],
    },
    'one in part': night(rows(1), 300),
    'twelve in part': night(rows(12), 2300),
    'twelve payments': { mine: { amount: 5000 }, there: rows(12).map((one) => ({ ...one, amount: 5000 })) },
  }
  return (
    <main style={{ display: 'grid', gap: 8, padding: 16 }}>
      <p data-testid="answer">{answer}</p>
      {Object.entries(asked).map(([name, one]) => (
        <Button
          key={name}
          label={name}
          testId={`written-${name}`}
          onTap={async () => setAnswer((await askWritten(app, one))?.map(({ id }) => id).join() ?? 'closed')}
        />
      ))}
    </main>
  )
}

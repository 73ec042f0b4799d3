/*
 * Checks who is named, how the days are counted and when both prices are shown, against a fixed
 * "now".
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { kitTexts } from '../texts/index.ts'
import { priceChangeNote } from './priceChangeNote.ts'

// 47 hours count as one day, "yesterday", and 449.6 against 450 differs by less than 0.5, so no
// prices follow. Seven days still pass, eight don't.
test.each([
  ['2026-01-31T10:00:00Z', ' Vikram ', 420, 'today · ₹420 → ₹450'],
  ['2026-01-29T13:00:00Z', 'Vikram', 449.6, 'yesterday'],
  ['2026-01-24T12:00:00Z', 'Vikram', 0, '7 days ago'],
  ['2026-01-23T12:00:00Z', 'Vikram', 420, undefined],
  ['2026-01-31T10:00:00Z', '  ', 420, undefined],
])('a price of %s, by "%s", %d before: %s', (at, by, before, words) => {
  const change = { by, at: new Date(at), before, price: 450 }
  const now = new Date('2026-01-31T12:00:00Z')
  const note = priceChangeNote(testApp().app.get(Bhasha).of(kitTexts), change, { now, days: 7 })
  expect(note).toBe(words && `Price changed by Vikram ${words}`)
})

/*
 * Reads cards from JSON fields and checks what the lane rules allow and say about them. The table
 * pairs the permission to record with the reason given for a missing button; the second test
 * compares the texts of a yellow card with those of a nearly empty red one.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readApprovalCard } from '#data/papers/evidence/approvalRecords.ts'
import { laneCanRecord, laneMeta, laneRecordLabel, laneSummary, otherLinesFit, whyNoButton } from './laneRules.ts'

/**
 * The row's own fields come last, so they can replace these defaults, as can_approve_here does in
 * one row.
 */
const card = (json: object) =>
  readApprovalCard(new JsonFields({ trading_date: '2026-03-05', can_approve_here: true, ...json }))
const on = { greenLane: true, undoWindowMin: 10 }
const off = { ...on, greenLane: false }

test.each([
  ['green', {}, on, true, ''],
  ['green, but one tap is switched off', {}, off, false, 'एक-tap मंज़ूरी अभी चालू नहीं — entry screen से मंज़ूर करें'],
  ['yellow', { lane: 'other' }, off, true, ''],
  ['red, whatever the server allows', { lane: 'red' }, on, false, ''],
  ['sent by the reader', { blocked_reason: 'SELF_SUBMITTED' }, off, false, ''],
  [
    'for others to decide',
    { can_approve_here: false, blocked_reason: 'ROLE_FORBIDDEN' },
    on,
    false,
    'Manzoori manager/maalik dete hain',
  ],
  ['approved', { status: 'approved' }, on, false, ''],
])('a card that is %s', (_, json, allowed, canRecord, why) => {
  const read = card({ lane: 'green', ...json })
  // No reason is turned into an empty text, so '' in the table means that nothing is said.
  expect([laneCanRecord(read, allowed), whyNoButton(read, allowed) ?? '']).toEqual([canRecord, why])
})

test('a card says what was found on the slip, and for how much it is', () => {
  // One of 12 lines differs, which leaves 11. With no total given, the label takes lines_total.
  const yellow = card({ lane: 'yellow', lines: 12, diff_lines: [{ item: 'Mayurgarh 180' }], lines_total: 1200.5 })
  expect([laneSummary(yellow), otherLinesFit(yellow), laneRecordLabel(yellow), laneMeta(yellow)]).toEqual([
    '1 line par fark — dekh kar manzoor karein',
    'Baaki 11 lines parche se mil gayi. Sirf ye ek dekhiye.',
    'Darj karein — ₹1,200.50',
    '12 lines · 5 मार्च',
  ])
  // Without any amount the label falls back to the day, and the empty summary to the fixed text.
  const bare = card({ lane: 'red', diff_summary_hi: '' })
  expect([laneSummary(bare), otherLinesFit(bare), laneRecordLabel(bare), laneMeta(bare)]).toEqual([
    'GRAND TOTAL nahi mil raha',
    undefined,
    'Darj karein — 5 मार्च',
    '5 मार्च',
  ])
})

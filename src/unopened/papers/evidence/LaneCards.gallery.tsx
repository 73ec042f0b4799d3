/*
 * Shows the lane card in five states, without a server. The records are written as raw JSON fields
 * and pass through readApprovalCard and readCapabilities, so the cards get values of the type they
 * expect. Recording is only played: the tapped card is busy for a while, and nothing is sent.
 */
import { useState } from 'react'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readApprovalCard, readCapabilities } from '#data/papers/evidence/approvalRecords.ts'
import { useApp } from '#l10n/useApp.ts'
import { LaneCard } from './LaneCard.tsx'

const capabilities = readCapabilities(new JsonFields({ green_lane: true, undo_window_min: 10 }))
/**
 * The given fields come last and so override the shared ones, as can_approve_here does in the last
 * card.
 */
const card = (fields: object) =>
  readApprovalCard(
    new JsonFields({
      trading_date: '2026-03-05',
      can_approve_here: true,
      line_count: 12,
      total_amount: 41_250,
      ...fields,
    }),
  )
/**
 * The second has no amount_diff, to show a line without an amount.
 */
const differences = [
  { item: 'Mayurgarh 180', read: 9, printed: 8, amount_diff: -210 },
  { item: 'Bluekite 650', read: 1200, printed: 1201 },
]
const CARDS = [
  card({ lane: 'green', lines_total: 41_250, printed_total: 41_250 }),
  card({ lane: 'yellow', diff_lines: differences }),
  card({ lane: 'red', lines_total: 10_000, printed_total: 9850 }),
  card({ lane: 'green', blocked_reason: 'SELF_SUBMITTED' }),
  card({ lane: 'yellow', can_approve_here: false, blocked_reason: 'ROLE_FORBIDDEN' }),
]

/** Days that wait for approval: one that fits its slip, one with differences, one without a total, and two for others. */
export default function LaneCardsGallery() {
  const { clock } = useApp().platform
  // The index of the busy card; −1 matches none.
  const [sent, send] = useState(-1)
  const record = async (at: number) => {
    send(at)
    await clock.wait(1500)
    send(-1)
  }
  return (
    <main style={{ display: 'grid', gap: 12, paddingBlock: 12 }}>
      {CARDS.map((one, at) => (
        <LaneCard
          // biome-ignore lint/suspicious/noArrayIndexKey: they never move
          key={at}
          card={one}
          capabilities={capabilities}
          recording={sent === at}
          onRecord={() => record(at)}
          onOpen={() => {}}
        />
      ))}
    </main>
  )
}

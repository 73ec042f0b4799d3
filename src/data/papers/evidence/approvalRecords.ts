/*
 * Turns the server's JSON for approval cards, quiet hours and a firm's capabilities into typed
 * records. The types are taken from what the readers return, so a change to a reader changes its
 * type everywhere. Where a field is missing the record gets a cautious or empty value, or stays
 * undefined where the difference between unknown and zero matters.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'

export type ApprovalUser = ReturnType<typeof readApprovalUser>
export const readApprovalUser = (user: JsonFields) => ({
  id: user.text('id') ?? '',
  name: user.text('name') ?? '',
})
/**
 * Stands in when a card names no submitter or viewer. Both then have the id '', so two equal ids
 * do not prove that a person is known.
 */
const NOBODY: ApprovalUser = { id: '', name: '' }

/** Where what was read differs from what is printed. */
export type DiffLine = ReturnType<typeof readDiffLine>
/**
 * A missing read or printed amount counts as 0, but amountDiff stays undefined, so an unknown
 * difference can be told from none.
 */
const readDiffLine = (line: JsonFields) => ({
  item: line.text('item') ?? '',
  read: line.number('read') ?? 0,
  printed: line.number('printed') ?? 0,
  amountDiff: line.number('amount_diff'),
})

/** Green goes with one tap, red not from the chat. */
export type ApprovalLane = 'green' | 'yellow' | 'red'

export type ApprovalCard = ReturnType<typeof readApprovalCard>
export function readApprovalCard(card: JsonFields) {
  // Just 'green' and 'red' are taken at their word. A missing or new lane becomes 'yellow', so it
  // gains neither the one tap of green nor the bar of red.
  const lane = card.text('lane')
  // Empty or missing text gives undefined before any parsing is tried.
  const time = (key: string) => (card.text(key) ? card.anyDateTime(key) : undefined)
  const firstNumber = (...keys: string[]) =>
    keys.map((key) => card.json[key]).find((value): value is number => typeof value === 'number')
  return {
    recordId: card.text('record_id') ?? '',
    tradingDate: dayOf(card.text('trading_date') ?? '', businessToday) ?? '1970-01-01',
    lane: (lane === 'green' || lane === 'red' ? lane : 'yellow') as ApprovalLane,
    canApproveHere: card.isTrue('can_approve_here'),
    submittedBy: card.object('submitted_by', readApprovalUser) ?? NOBODY,
    viewer: card.object('viewer', readApprovalUser) ?? NOBODY,
    diffLines: card.list('diff_lines', readDiffLine, 'skip'),
    diffSummaryHi: card.text('diff_summary_hi'),
    blockedReason: card.text('blocked_reason'),
    status: card.text('status') ?? 'pending',
    approvedAt: time('approved_at'),
    undoUntil: time('undo_until'),
    approvedBy: card.object('approved_by', readApprovalUser),
    lineCount: firstNumber('line_count', 'lines_count', 'lines'),
    total: firstNumber('total_amount', 'total'),
    linesTotal: firstNumber('lines_total', 'lines_total_amount'),
    printedTotal: firstNumber('printed_total', 'printed_total_amount', 'grand_total'),
  }
}

/** At night nothing is asked. */
export type QuietWindow = ReturnType<typeof readQuietWindow>
const readQuietWindow = (quiet: JsonFields) => ({
  active: quiet.isTrue('active'),
  until: quiet.text('until') ? quiet.anyDateTime('until') : undefined,
  heldCount: quiet.wholeNumber('held_count') ?? 0,
  messageHi: quiet.text('message_hi'),
})
/**
 * One shared object for pages that say nothing of quiet hours, so it must not be changed in place.
 */
export const NOT_QUIET: QuietWindow = { active: false, until: undefined, heldCount: 0, messageHi: undefined }

export type ApprovalCardsPage = ReturnType<typeof readApprovalCards>
export const readApprovalCards = (page: JsonFields) => ({
  cards: page.list('cards', readApprovalCard, 'skip'),
  quiet: page.object('quiet', readQuietWindow) ?? NOT_QUIET,
})

/** What approving may do for this firm. */
export type EvidenceCapabilities = ReturnType<typeof readCapabilities>
export function readCapabilities(all: JsonFields) {
  const night = all.object('night_quiet', (quiet) => ({ from: quiet.text('from'), to: quiet.text('to') }), 'skip')
  // Fetched raw because its shape is not certain: anything but an array becomes an empty list, and
  // entries that are no text are dropped.
  const roles = all.value('self_approve_exempt_roles')
  // What the server leaves out is not allowed: flags become false, and windows and limits become
  // 0. A 0 can therefore mean that nothing was said.
  return {
    evidenceWorm: all.isTrue('evidence_worm'),
    greenLane: all.isTrue('green_lane'),
    undoWindowMin: all.wholeNumber('undo_window_min') ?? 0,
    nightQuietFrom: night?.from,
    nightQuietTo: night?.to,
    dedupWindowDays: all.wholeNumber('dedup_window_days') ?? 0,
    legalHold: all.isTrue('legal_hold'),
    maxPagesPerEvidence: all.wholeNumber('max_pages_per_evidence') ?? 0,
    maxBytesPerPage: all.wholeNumber('max_bytes_per_page') ?? 0,
    selfApproveExemptRoles: (Array.isArray(roles) ? roles : []).filter((role) => typeof role === 'string'),
    version: all.wholeNumber('capabilities_version') ?? 0,
  }
}

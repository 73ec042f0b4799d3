/*
 * Checks how day reports are read from chat notices and from receipts, and what is made of later
 * messages, sale sheets and failed sends. The chat messages are built with the backend's
 * `noticeOf` and read by `readChatMessage`, so a change in the notices shows up here. Each case
 * changes a few fields of a good notice or receipt, and most expect either the figures or
 * undefined.
 */
import { expect, test } from 'vitest'
import { noticeOf } from '#backend/chat/notices.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import { declSummary } from './DeclChatSummary.ts'
import { readDeclReceipt, readDeclReceipts } from './DeclReceipt.ts'
import { declNow } from './declNow.ts'
import { declOutcome } from './declOutcome.ts'

/**
 * The same number gives the same id: `uuid(7)` ends in 000000000007.
 */
const uuid = (end: number) => `3f2b8c10-1111-4a2b-8c3d-${String(end).padStart(12, '0')}`
const about = {
  day: '2026-03-05' as const,
  source: { messageId: uuid(1), mediaId: uuid(2) },
  // The id depends on the length of the name alone, so two names of equal length get the same one.
  id: (name: string) => uuid(name.length),
}
const RECORDED = 'daily_declaration_recorded'
const REVIEWED = 'daily_declaration_reviewed'
/**
 * `params` changes what the notice tells, `more` the message around it, such as `seq`. As `more`
 * is spread last, it wins over the notice.
 */
const told = (key: string, params: object = {}, more: object = {}) => {
  const notice = noticeOf(key, about, params as Record<string, unknown>)
  return readChatMessage(new JsonFields({ id: uuid(7), seq: 5, ...notice, ...more }))
}
const summary = (...of: Parameters<typeof told>) => declSummary(told(...of))

test('a report and its review are read with their figures', () => {
  expect(summary(RECORDED)).toMatchObject({
    milan: 'match',
    reviewState: 'submitted',
    figures: { cashReceived: 2_745_000, expenseTotal: 30_000, netReportedCash: 715_000, countedCash: undefined },
  })
  // 15,000 in cash and 8,000 otherwise make 23,000. Each of the three is blanked in turn, and the
  // other two must still yield it: without the cash part, 23,000 - 8,000 gives 15,000.
  const paid = { expense_total_paise: 23_000, cash_expense_paise: 15_000, non_cash_expense_paise: 8000 }
  for (const part of ['cash_expense_paise', 'non_cash_expense_paise', 'expense_total_paise'])
    expect(summary(RECORDED, { ...paid, [part]: null })?.figures).toMatchObject({
      expenseTotal: 23_000,
      cashExpense: 15_000,
    })
  expect(summary(REVIEWED)).toMatchObject({ reviewed: true, note: 'Theek hai', reviewState: 'acknowledged' })
  // The net figure is dropped when its basis is another one, while the rest is still read. 1e15 is
  // the highest amount that passes; one paisa more is refused further down.
  const basis = { calculation_basis: 'other', cash_received_paise: 1e15, net_reported_cash_paise: -5 }
  expect(summary(RECORDED, basis)?.figures).toMatchObject({ netReportedCash: undefined, cashReceived: 1e15 })
})

test('a report in the chat says how it stands by now', () => {
  const waiting = { reconciliation_status: 'pending', pending_reason: 'sheet_pending_approval' }
  const sent = summary(RECORDED, waiting)!
  // The records hold nothing but a status, hence the cast.
  const sheets = (...statuses: string[]) =>
    [{ day: about.day, records: statuses.map((status) => ({ status })) }] as unknown as DinKaHisaab[]
  const now = (days: DinKaHisaab[], ...messages: ChatMessage[]) => {
    const { reviewState, milan } = declNow(sent, { messages, days })
    return [reviewState, milan]
  }
  // A day without sheets changes nothing, and one waiting sheet among approved ones keeps the
  // report pending. Once all are approved, `milan` is undefined: the old answer no longer holds,
  // and no new comparison has been told.
  expect([now([]), now(sheets('approved', 'pending')), now(sheets('approved'))]).toEqual([
    ['submitted', 'pending'],
    ['submitted', 'pending'],
    ['submitted', undefined],
  ])
  // Sent before its sheets had come. A rejected one is none.
  const early = summary(RECORDED, { reconciliation_status: 'pending', pending_reason: 'no_sheet' })!
  const waitsFor = (days: DinKaHisaab[]) => declNow(early, { messages: [], days }).pendingReason
  // With only a rejected sheet the day is there but no record counts, so the reason stays
  // `no_sheet`.
  expect([[], sheets('rejected'), sheets('pending', 'approved'), sheets('approved')].map(waitsFor)).toEqual([
    'no_sheet',
    'no_sheet',
    'sheet_pending_approval',
    undefined,
  ])
  const questioned = { decision: 'questioned', review_state: 'questioned', reconciliation_status: 'mismatch' }
  const [first, second] = [told(REVIEWED, waiting), told(REVIEWED, questioned)]
  // This answer still carries the pending comparison, so the approved sheet clears it, as it does
  // without an answer.
  expect(now(sheets('approved'), first)).toEqual(['acknowledged', undefined])
  // The last answer wins. Its mismatch is a finished comparison, which the sheets don't touch.
  expect(now(sheets('approved'), first, second)).toEqual(['questioned', 'mismatch'])
  // An answer to the version before says nothing of this one.
  expect(now([], told(REVIEWED, { ...questioned, version: 2 }))).toEqual(['submitted', 'pending'])

  // A later one of the same person and day takes its place, unless it was looked at before.
  const me = { actor_id: uuid(40) }
  // The actor's id has to be in the report: without it `declNow` looks for no later versions.
  const replacedBy = (...messages: ChatMessage[]) => declNow(summary(RECORDED, me)!, { messages, days: [] }).replacedBy
  const version = (version: number, more: object = {}) => told(RECORDED, { version, ...me, ...more })
  // The highest version counts, not the last to come: 3 wins although 2 follows it.
  expect(replacedBy(version(1), version(3), version(2))).toBe(3)
  // Someone else's version 2, or one for another day, replaces nothing.
  expect(replacedBy(version(2, { actor_id: uuid(50) }), version(2, { business_date: '2026-03-04' }))).toBeUndefined()
  expect(replacedBy(first, version(2))).toBeUndefined()
})

// Each row spoils one notice that would otherwise be read. `decision: 'questioned'` fails because
// the notice's own review state is still `acknowledged`: the two must agree.
test.each<[string, object, object?]>([
  [RECORDED, { something_new: 1 }],
  [RECORDED, { cash_received_paise: 1e15 + 1 }],
  [RECORDED, { handed_over_paise: -1 }],
  [RECORDED, { financial_effect: 'posted' }],
  [RECORDED, { match_scope: 'total_only' }],
  [RECORDED, { business_date: '2026-3-5' }],
  [RECORDED, { declaration_id: uuid(99) }],
  [RECORDED, {}, { sender_id: uuid(3) }],
  [RECORDED, {}, { seq: 0 }],
  [REVIEWED, { review_state: 'submitted', decision: 'submitted' }],
  [REVIEWED, { decision: 'questioned' }],
  [REVIEWED, { review_id: uuid(99) }],
])('%s with %j is an ordinary notice', (key, params, more) => expect(summary(key, params, more)).toBeUndefined())

/**
 * The digital parts add up to their total, 10 + 20 = 30, which the cases below rely on. There is
 * no `handed_over` amount, so it is read as 0.
 */
const receipt = {
  id: uuid(1),
  client_declaration_id: uuid(2),
  shop_id: 's',
  group_id: 'g',
  actor_id: 'a',
  business_date: '2024-02-05',
  version: 1,
  cash_received_paise: 100,
  digital_total_paise: 30,
  cash_expense_paise: 0,
  non_cash_expense_paise: 0,
  digital: [
    { provider: 'upi', amount_paise: 10 },
    { provider: 'card', amount_paise: 20 },
  ],
}

test('a receipt is read whole, the others of its list too', () => {
  const compared = { status: 'mismatch', split_status: 'compared', cash_diff_paise: -4 }
  // The middle one, with version 0, is left out without spoiling the list, so `second` is the
  // third entry.
  const [first, second] = readDeclReceipts({
    declarations: [
      receipt,
      { ...receipt, version: 0 },
      { ...receipt, reconciliation: compared, actor_role: 'Manager' },
    ],
  })
  expect(first).toMatchObject({ handedOver: 0, review: 'submitted', reconciliation: { milan: 'pending' } })
  expect(second).toMatchObject({ actorRole: 'manager', reconciliation: { split: { cashDiff: -4 } } })
  // The difference of -4 is still there, but it isn't read as a split unless the status says the
  // split was compared.
  const unsplit = { ...receipt, reconciliation: { ...compared, split_status: 'missing' } }
  expect(readDeclReceipt(unsplit)?.reconciliation.split).toBeUndefined()
})

// Each case breaks one rule: `upi` alone makes 10 of the 30, whereas the cheque makes the full 30
// and fails by its provider. A match must have compared the split too, and a mismatch may name no
// scope.
test.each([
  { id: '00000000-0000-0000-0000-000000000000' },
  { business_date: '2024-2-5' },
  { digital: [{ provider: 'upi', amount_paise: 10 }] },
  { digital: [{ provider: 'cheque', amount_paise: 30 }] },
  { financial_effect: 'posted' },
  { expenses: [{ status: 'posted' }] },
  { reconciliation: { status: 'match', match_scope: 'total_only' } },
  { reconciliation: { status: 'mismatch', match_scope: 'total_and_split' } },
  { net_reported_cash_paise: '5' },
])('a receipt with %j is dropped', (wrong) => expect(readDeclReceipt({ ...receipt, ...wrong })).toBeUndefined())

test('only what is known for certain is called a failure', () => {
  // A 409 is a version conflict only with a code that says so. 500 and 0 aren't in the table and
  // stay uncertain, since the report may have arrived all the same.
  const outcomes = [[409, 'daily_declaration_stale'], [409], [501], [500], [0]] as const
  expect(outcomes.map(([status, code]) => declOutcome(status, code))).toEqual([
    'versionConflict',
    'conflict',
    'notAvailable',
    'uncertain',
    'uncertain',
  ])
})

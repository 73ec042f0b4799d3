/*
 * Checks the three ways in which a cash count is read back: from the phone's own store, from the
 * server's answer and from a chat message. Each test first shows that the whole sample is accepted
 * and then spoils one thing at a time, so a rejection can be put down to that one change. All of
 * them build on the count in `kept`.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { cashCountSummary } from './CashCountChatSummary.ts'
import { CashCountDraft } from './CashCountDraft.ts'
import { parseCashCountReceipt } from './CashCountReceipt.ts'

const ID = '9f1b2c3d-0000-4000-8000-00000000000a'
const OTHER = '9f1b2c3d-0000-4000-8000-00000000000b'
const ZEROS = '00000000-0000-0000-0000-000000000000'

const kept = {
  client_count_id: ID,
  business_date: '2024-02-29',
  purpose: 'day',
  denominations: { '10': 1, '500': 4 },
}
/**
 * Replaces whole fields: a test that gives `denominations` loses the notes of `kept`.
 */
const read = (changed: object) => CashCountDraft.fromJsonString(JSON.stringify({ ...kept, ...changed }))

test('a kept count is read with its notes in order, and not at all when anything is odd', () => {
  const draft = read({})!
  // The largest note comes first although the object lists 10 before 500. 4 × 500 + 1 × 10 makes
  // 2010, in 5 pieces.
  expect([[...draft.notes], draft.totalRupees, draft.noteCount, draft.isValid]).toEqual([
    [
      [500, 4],
      [10, 1],
    ],
    2010,
    5,
    true,
  ])
  const empty = read({ denominations: {} })!
  // A count without any entry can be kept but not sent, while an entered 0 is a statement and may
  // go out.
  expect([empty.isValid, read({ denominations: { '500': 0 } })!.isValid]).toEqual([false, true])
  // 999,999 × (500 + 200 + 100 + 50) = 849,999,150, so four notes at their highest number still
  // stay below the limit for the total.
  expect(read({ denominations: { '500': 999_999, '200': 999_999, '100': 999_999, '50': 999_999 } })!.totalRupees).toBe(
    849_999_150,
  )
  // Too early, a month of one digit, a day that February 2024 lacks, and a leading blank.
  const days = ['2019-12-31', '2024-2-01', '2024-02-30', ' 2024-02-29']
  // An unknown note, a negative number, one above the highest, a fraction, a text, and a list
  // instead of an object.
  const counts = [{ '1000': 1 }, { '500': -1 }, { '500': 1_000_000 }, { '500': 5.5 }, { '500': '5' }, []]
  const odd = [
    ...days.map((business_date) => ({ business_date })),
    ...counts.map((denominations) => ({ denominations })),
    { client_count_id: ZEROS },
    { purpose: 'Day' },
    { more: 'x'.repeat(16_384) },
  ]
  // The label is cut because the last sample is longer than 16,384 characters. That length is what
  // gets it rejected, not its unknown key.
  for (const one of odd) expect(read(one), JSON.stringify(one).slice(0, 80)).toBeUndefined()
  expect(CashCountDraft.fromJsonString('{')).toBeUndefined()
})

test('only an answer about this very count is a receipt', () => {
  const scope = { tenantId: 't', actorId: 'u', groupId: 'g', shopId: 's' }
  const draft = read({})!
  const whole = {
    ...kept,
    ...{ tenant_id: 't', actor_id: 'u', group_id: 'g', shop_id: 's', total_rupees: 2010 },
    ...{ id: ID, message_id: OTHER, recorded_at: '2024-02-29T20:00:00+05:30' },
  }
  const parse = (changed: object, state = 'count_recorded_only') =>
    parseCashCountReceipt({ state, receipt: { ...whole, ...changed } }, scope, draft)
  expect(parse({})).toMatchObject({ receiptId: ID, messageId: OTHER, totalRupees: 2010 })
  expect(parse({}, 'transferred')).toBeUndefined()
  // The added `20: 0` leaves the total at 2010, so only the comparison of the notes themselves can
  // catch it. The time is refused for its missing zone.
  const others = [
    { client_count_id: OTHER },
    { shop_id: 'x' },
    { total_rupees: 2000 },
    { denominations: { '500': 4, '10': 1, '20': 0 } },
    { recorded_at: '2024-02-29T20:00:00' },
    { message_id: ZEROS },
  ]
  for (const one of others) expect(parse(one), JSON.stringify(one)).toBeUndefined()
})

const params = {
  receipt_id: ID,
  business_date: '2024-02-29',
  purpose: 'night',
  total_rupees: 2010,
  denominations: kept.denominations,
}
const message = { id: 'm', seq: 7, kind: 'system', message_key: 'cash_count_recorded', params }

test.each<[string, object, object]>([
  ['another total', {}, { total_rupees: 2000 }],
  ['another receipt', {}, { receipt_id: OTHER }],
  ['a key too many', {}, { note: 'x' }],
  ['a day that isn’t', {}, { business_date: '2024-02-30' }],
  ['a time without a zone', {}, { recorded_at: '2024-02-29T20:00:00' }],
  ['no notes', {}, { denominations: {}, total_rupees: 0 }],
  ['a person behind it', { sender_id: ID }, {}],
  ['no number', { seq: 0 }, {}],
  ['more metadata', { metadata: { cash_count_receipt_id: ID, record_id: 'r' } }, {}],
])('a message with %s gets no card of a count', (_, changed, inParams) => {
  // The default metadata stands before the fields, so a case that brings its own replaces it
  // entirely.
  const summaryOf = (fields: object) =>
    cashCountSummary(readChatMessage(new JsonFields({ metadata: { cash_count_receipt_id: ID }, ...fields })))
  // The unspoiled message is read in every case, which shows that the change alone costs it the
  // card. For the same reason the case without notes also sets the total to 0.
  expect(summaryOf(message)).toMatchObject({ messageId: 'm', purpose: 'night', totalRupees: 2010 })
  expect(summaryOf({ ...message, ...changed, params: { ...params, ...inParams } })).toBeUndefined()
})

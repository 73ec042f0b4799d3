/*
 * Builds chat messages from plain fields and checks which questions and replies are accepted as
 * belonging together. It starts from a valid amount question, a valid day question and a valid
 * reply, and each case overrides a little of one of them, so a refusal can be put down to that
 * change. The ids are shared constants, because the links between question, reply, source and
 * photo are what is being tested. The last test also follows an accepted day target into its path
 * and back to the source message.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { correctionBindingFor, dayReplyBindingFor } from './bindings.ts'
import { dayTargetPath, messageMatchesDayTarget } from './dayTarget.ts'
import { noticeFromMessage } from './saleCorrectionNotice.ts'

/**
 * The digit and seven ones make the first block of eight, so 1 to 9 give nine different,
 * well-formed UUIDs.
 */
const id = (n: number) => `${n}1111111-1111-4111-8111-111111111111`
const [GROUP, QUESTION, REPLY, USER, SOURCE, MEDIA, JOB, NOTICE, RECORD] = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(id)
const DIGEST = 'a'.repeat(64)
const message = (fields: object) => readChatMessage(new JsonFields({ group_id: GROUP, seq: 5, ...fields }))

/**
 * Built from the same JOB and NOTICE as the metadata, since the picture's url has to agree with
 * them.
 */
const url = `/api/sales/smart-sale/correction-source-issues/${JOB}/notices/${NOTICE}/review.png`
const page = { kind: 'image', mime: 'image/png', name: 'source-issue-review.png', url }
const amountQuestion = (metadata: object = {}, more: object = {}) =>
  message({
    id: QUESTION,
    kind: 'system',
    reply_to_id: SOURCE,
    attachments: [page],
    message_key: 'correction.amount_reply_requested',
    metadata: {
      kind: 'correction_issue',
      financial_status: 'not_applied',
      issue_code: 'amount_mismatch',
      source_message_id: SOURCE,
      media_id: MEDIA,
      job_id: JOB,
      notice_id: NOTICE,
      context_revision: DIGEST,
      row: 7,
      ...metadata,
    },
    ...more,
  })

const reply = (more: object = {}) =>
  message({ id: REPLY, kind: 'text', sender_id: USER, reply_to_id: QUESTION, body: ' 1500 ', ...more })

test('the desk’s question for an amount counts only when all of it fits together', () => {
  expect(noticeFromMessage(amountQuestion())).toMatchObject({ messageId: QUESTION, reviewPath: url, row: 7 })
  // Both ends of the range count as rows; 0 and 1001 below are just outside it.
  for (const row of [1, 1000]) expect(noticeFromMessage(amountQuestion({ row }))).toBeDefined()
  // A row as text or a fraction, a digest in capitals, a second picture or the same path on
  // another host is each enough to lose the notice.
  const spoilt = [
    ...[0, 1001, '7', 1.5].map((row) => amountQuestion({ row })),
    amountQuestion({ context_revision: DIGEST.toUpperCase() }),
    amountQuestion({ financial_status: 'applied' }),
    amountQuestion({}, { reply_to_id: MEDIA }),
    amountQuestion({}, { sender_id: USER }),
    amountQuestion({}, { attachments: [page, page] }),
    amountQuestion({}, { attachments: [{ ...page, url: `https://elsewhere.example${url}` }] }),
  ]
  for (const question of spoilt) expect(noticeFromMessage(question)).toBeUndefined()
})

test('only the user’s own short answer to this very question binds', () => {
  const bind = (more: object) => correctionBindingFor(reply(more), amountQuestion(), USER!)
  // The text is bound with its spaces, exactly as the user sent it.
  expect(bind({})).toMatchObject({ replyId: REPLY, userId: USER, replyText: ' 1500 ' })
  expect(bind({ body: '1'.repeat(32) })).toBeDefined()
  // 33 digits are one more than the longest reply accepted above. The eleven Devanagari letters
  // are far fewer, but take three bytes each in UTF-8, which makes 33 again.
  const others = [
    { body: '1'.repeat(33) },
    { body: 'क'.repeat(11) },
    { body: '   ' },
    { metadata: { kind: 'x' } },
    { message_key: 'x' },
    { sender_id: JOB },
    { group_id: JOB },
    { reply_to_id: SOURCE },
    { seq: 0 },
    { hidden: true },
  ]
  for (const more of others) expect(bind(more), JSON.stringify(more)).toBeUndefined()
  // Set on the finished message: a reply still waiting to be sent doesn't bind, though all its ids
  // fit.
  expect(correctionBindingFor({ ...reply(), sendState: 'queued' }, amountQuestion(), USER!)).toBeUndefined()
})

test('an answer about a figure of the day names its record; a figure that this record doesn’t have is none', () => {
  const bind = (target: object) => {
    const metadata = {
      kind: 'correction_day_source',
      financial_status: 'not_changed',
      notice_id: NOTICE,
      media_id: MEDIA,
      source_message_id: SOURCE,
      business_day: '2026-01-14',
      record_kind: 'night',
      record_id: RECORD,
      field: 'expense_total',
      ...target,
    }
    const key = 'correction.day_source_reply_requested'
    const question = { id: QUESTION, kind: 'system', reply_to_id: SOURCE, message_key: key, metadata }
    return dayReplyBindingFor(reply(), message(question), USER!)
  }
  // The order of the parts is fixed: group, day, kind of record, record, field, source message.
  const path = `/api/sales/smart-sale/correction-day-sources/${GROUP}/2026-01-14/night/${RECORD}/expense_total/${SOURCE}`
  const { target } = bind({})!
  expect(dayTargetPath(target)).toBe(path)
  // The two ids belong together: with both, the path gains a night-entry ending, and with
  // night_item_id alone nothing binds.
  const entry = { night_item_id: JOB, night_entry_id: DIGEST }
  expect(dayTargetPath(bind(entry)!.target)).toBe(`${path}/night-entry/${JOB}/${DIGEST}`)
  // 'amount' is a field of an expense record; the first spoilt case asks it of a night record and
  // gets nothing.
  expect(bind({ record_kind: 'expense', field: 'amount' })).toBeDefined()
  const spoilt = [
    { field: 'amount' },
    { night_item_id: JOB },
    { ...entry, field: 'cash_total' },
    { business_day: '2026-02-30' },
    { business_day: ' 2026-01-14' },
  ]
  // The second argument names the failing case, which a bare undefined in a loop would not.
  for (const more of spoilt) expect(bind(more), JSON.stringify(more)).toBeUndefined()

  const photo = { kind: 'image', media_id: MEDIA }
  const matches = (attachments: object[], sender = USER) =>
    messageMatchesDayTarget(
      message({ id: SOURCE, kind: 'image', sender_id: sender, attachments }),
      target,
      USER!,
      MEDIA!,
    )
  // One photo from the user matches; the same photo twice, or one sent by somebody else, doesn't.
  expect([matches([photo]), matches([photo, photo]), matches([photo], JOB)]).toEqual([true, false, false])
})

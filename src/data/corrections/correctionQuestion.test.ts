/*
 * Puts one valid system message to correctionQuestion and then swaps single fields in it, so that
 * each refusal comes from the one change made. The target reader gives the same day and field each
 * time, which leaves the locale as the sole reason for different wording.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/ChatMessage.ts'
import { correctionQuestion } from './correctionQuestion.ts'

test('the desk’s question is put in the user’s language, unless anything in it doesn’t fit', () => {
  const id = '11111111-1111-4111-8111-111111111111'
  const metadata = {
    kind: 'correction_day_source',
    financial_status: 'not_changed',
    notice_id: id,
    media_id: id,
    source_message_id: 'm',
    business_day: '2026-01-14',
  }
  const fields = { id, group_id: 'g', seq: 3, kind: 'system', reply_to_id: 'm', metadata }
  const question = readChatMessage(new JsonFields(fields))
  const target = () => ({ day: '14 January', field: 'Cash total' })
  const ask = (more: Partial<ChatMessage>, locale = 'en_IN') =>
    correctionQuestion({ ...question, ...more }, locale, target)
  expect(ask({})).toMatch(/^For 14 January, reply to this question with the Cash total/)
  expect(ask({}, 'hi-Latn-IN')).toMatch(/^14 January ke liye/)
  expect(ask({}, 'fr')).toMatch(/^For/)
  // Each row breaks one rule: a sender on a system message, a reply to 'n' while the source is
  // 'm', and a 30 February that no calendar has.
  for (const more of [
    { senderId: 'x' },
    { replyToId: 'n' },
    { metadata: { ...metadata, business_day: '2026-02-30' } },
  ]) {
    expect(ask(more)).toBeUndefined()
  }
})

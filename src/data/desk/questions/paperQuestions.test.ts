/*
 * Checks that a sale date counts only when question, date and confirmation hang together, and that
 * a desk question is read whole or dropped. The messages form a chain by reply_to_id, and each
 * case changes one link of it before saleDateBinding is asked about the last message.
 */
import { expect, test } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { World } from '#backend/World.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { readOpsQuestion } from './opsQuestion.ts'
import { saleDateBinding } from './saleDateBinding.ts'

const id = (n: number) => `11111111-1111-4111-8111-${String(n).padStart(12, '0')}`
/**
 * Numbers from 90 up stay clear of the messages, whose ids are made from their small seq.
 */
const [group, me, job, source] = [id(90), id(91), id(92), id(93)]
/**
 * seq also makes the id, so id(1) in a reply means message 1. A seq among the fields moves the
 * message in time but leaves its id.
 */
const message = (seq: number, json: object): ChatMessage =>
  readChatMessage(new JsonFields({ id: id(seq), seq, group_id: group, ...json }))
/**
 * The job stands in both params and metadata, and the page is both replied to and named in params;
 * the reader wants each pair to agree.
 */
const question = message(1, {
  kind: 'system',
  reply_to_id: source,
  message_key: 'sale_date_needs_review',
  params: { job_id: job, source_message_id: source, reason: 'date_unread' },
  metadata: { job_id: job },
})
const date = (changes: object = {}) => message(2, { sender_id: me, body: '28/02/2026', reply_to_id: id(1), ...changes })
const asked = message(3, {
  kind: 'system',
  reply_to_id: id(2),
  message_key: 'sale_date_confirmation_requested',
  metadata: { job_id: job },
})
/**
 * The spaces and capitals are there on purpose, as the word is compared trimmed and in lower case.
 */
const confirmation = (changes: object = {}) =>
  message(4, { sender_id: me, body: ' Sahi Hai ', reply_to_id: id(2), ...changes })
const held = (messages: readonly ChatMessage[]) => ({
  messages,
  messageWithId: (wanted: string) => messages.find((one) => one.id === wanted),
})
/**
 * The confirmation has to be the last argument; the others are merely held.
 */
const bound = (...messages: ChatMessage[]) => saleDateBinding(messages.at(-1)!, held(messages), me)?.date

// In the second case the page isn't among the held messages, so the question is found by going
// through all of them. In the fifth the date has seq 5 and the confirmation 4: seq decides, not
// the place in the list.
test.each([
  ['answered and confirmed', [question, date(), confirmation()], '2026-02-28'],
  ['answered on the page itself', [question, date({ reply_to_id: source }), confirmation()], '2026-02-28'],
  ['asked once more', [question, date(), asked, confirmation({ reply_to_id: id(3) })], '2026-02-28'],
  ['a day that is none', [question, date({ body: '31/02/2026' }), confirmation()], undefined],
  ['confirmed before the date', [question, date({ seq: 5 }), confirmation()], undefined],
  ['the date of somebody else', [question, date({ sender_id: id(94) }), confirmation()], undefined],
  ['a date in another group', [question, date({ group_id: id(95) }), confirmation()], undefined],
  ['an answer to something else', [question, date({ reply_to_id: id(96) }), confirmation()], undefined],
  ['another word', [question, date(), confirmation({ body: 'Theek' })], undefined],
])('a sale date %s', (_what, messages, day) => {
  expect(bound(...messages)).toBe(day)
})

test('a question of the desk is read whole or left out', () => {
  const json = {
    id: id(1).toUpperCase(),
    prompt_message_id: id(2),
    source_group_id: group,
    status: 'open',
    body: ' Kya? ',
  }
  // An answer that isn't text becomes "" and doesn't cost the question, unlike the faults below.
  expect(readOpsQuestion({ ...json, answer_body: 5 })).toMatchObject({ body: 'Kya?', answerBody: '', status: 'open' })
  for (const fault of [{ source_group_id: undefined }, { body: '  ' }, { status: 'closed' }, { id: 'a' }]) {
    expect(readOpsQuestion({ ...json, ...fault })).toBeUndefined()
  }
})

test('the demo shop has confirmed a date', () => {
  const sales = new World().get(Chats).groups.find(({ form }) => form.profile === 'sales')!
  const read = sales.messages.map((json) => readChatMessage(new JsonFields(json)))
  // Each message is tried as the confirmation, with its own sender as the user, and exactly one
  // may fit.
  expect(read.filter((one) => saleDateBinding(one, held(read), one.senderId ?? ''))).toHaveLength(1)
})

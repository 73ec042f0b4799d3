/*
 * Checks the words and the time that a chat shows in the list, first for a group alone, then for a
 * group beside a message seen on this phone. Both builders send JSON through the real readers, so
 * a case names just the fields that differ. By default the message has number 6 at 11:00 and the
 * group ends with number 5 at 10:00, so the message is newer unless a case changes that.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { inboxPreviewText, lastActivity } from './inboxPreview.ts'
import t from './texts/en.ts'

/**
 * Its one known key gives two lines, so the cases prove that just the first reaches the preview.
 */
const serverText = ({ message_key: key }: JsonObject) => (key === 'sale_posted' ? 'Sale posted\nby hand' : '')
const group = (json: JsonObject) =>
  readChatGroup(new JsonFields({ last_seq: 5, last_at: '2026-01-02T10:00:00Z', ...json }))
const message = (json: JsonObject) =>
  readChatMessage(
    new JsonFields({ seq: 6, body: 'New', sender_name: 'Asha', created_at: '2026-01-02T11:00:00Z', ...json }),
  )
const words = { t, serverText }

// In a dm the name is left off ordinary words but stays before the server's words.
test.each([
  [{ last_body: ' Hello ', last_sender: 'Ravi' }, 'Ravi: Hello'],
  [{ last_body: 'Hello', last_sender: 'Ravi', kind: 'dm' }, 'Hello'],
  [{ last_body: 'Hello', last_hidden: true }, 'This message was removed'],
  [{ last_media_kind: 'image', last_media_name: 'a.jpg' }, 'Photo'],
  [{ last_media_kind: 'file', last_media_name: 'bill.pdf', last_sender: 'Ravi' }, 'Ravi: bill.pdf'],
  [{ last_media_kind: 'file' }, 'File'],
  [{ last_body: 'raw', last_metadata: { message_key: 'sale_posted' } }, 'Sale posted'],
  [{ last_metadata: { message_key: 'sale_posted' }, last_actor: 'Meena' }, 'Meena: Sale posted'],
  [{ last_metadata: { message_key: 'sale_posted' }, last_actor: 'Meena', last_sender: 'Ravi' }, 'Ravi: Sale posted'],
  [{ last_metadata: { message_key: 'sale_posted' }, last_sender: 'Ravi', kind: 'dm' }, 'Ravi: Sale posted'],
  [{ last_body: 'raw', last_metadata: { message_key: 'unknown' } }, 'raw'],
  [{}, 'No messages yet'],
])('a group with %j shows "%s"', (json, text) => {
  expect(inboxPreviewText(group(json), undefined, words)).toBe(text)
})

// Numbers go before clocks: with seq 4 the list wins though the message's 11:00 is later. With seq
// 0 there is no number to compare, and the times decide.
test.each([
  ['newer than the list', {}, {}, 'Asha: New', true],
  ['older than the list', { seq: 4 }, {}, 'Old', false],
  ['the same', { seq: 5 }, {}, 'Asha: New', true],
  ['the same, hidden since', { seq: 5 }, { last_hidden: true }, 'This message was removed', false],
  ['without words', { body: '' }, {}, 'Old', true],
  ['a photo', { body: '', kind: 'image' }, {}, 'Asha: Photo', true],
  ['a file', { body: '', attachments: [{ kind: 'file' }] }, {}, 'Asha: File', true],
  [
    'of the server',
    { kind: 'system', actor_name: 'Meena', message_key: 'sale_posted' },
    {},
    'Meena: Sale posted',
    true,
  ],
  [
    'of somebody who speaks as the server',
    { kind: 'system', actor_name: 'Meena', message_key: 'sale_posted', sender_id: 'asha' },
    { kind: 'dm' },
    'Asha: Sale posted',
    true,
  ],
  ['without a number, later', { seq: 0 }, {}, 'Asha: New', true],
  ['without a number, earlier', { seq: 0, created_at: '2026-01-01T00:00:00Z' }, {}, 'Old', false],
])('a message that this phone has seen, %s', (_, seen, listed, text, isSeenTime) => {
  // Text and time are checked apart, as they can come from different sides: a message without
  // words leaves "Old" standing but still moves the time.
  const [chat, newest] = [group({ last_body: 'Old', ...listed }), message(seen)]
  expect(inboxPreviewText(chat, newest, words)).toBe(text)
  expect(lastActivity(chat, newest)).toBe(isSeenTime ? newest.createdAt : chat.lastAt)
})

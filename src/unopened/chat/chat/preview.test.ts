/*
 * Pins down the preview line and the time shown for a group in the older list, using made-up
 * English words in place of the real ones.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { olderPreview, olderTime } from './preview.ts'

const words = {
  hidden: 'hidden',
  image: 'slip',
  file: 'file',
  noMessages: 'none',
  newMessages: (count: number) => `${count} new`,
  yesterday: 'yesterday',
}

// The rows follow the order of choice: hidden, body, media, unread count, nothing. A direct chat
// leaves out the sender, and an image never shows its file name.
test.each([
  [{ last_body: 'Hello', last_hidden: true }, 'hidden'],
  [{ last_body: 'Hello', last_sender: 'Ravi', last_media_kind: 'image' }, 'Ravi: Hello'],
  [{ last_body: 'Hello', last_sender: 'Ravi', kind: 'dm' }, 'Hello'],
  [{ last_media_kind: 'image', last_media_name: 'a.jpg', last_sender: 'Ravi' }, 'Ravi: slip'],
  [{ last_media_kind: 'pdf', last_media_name: 'bill.pdf' }, 'bill.pdf'],
  [{ last_media_kind: 'pdf' }, 'file'],
  [{ unread: 3 }, '3 new'],
  [{}, 'none'],
])('a group with %j says "%s"', (json, text) => {
  expect(olderPreview(readChatGroup(new JsonFields(json)), words)).toBe(text)
})

test('a time is told by the calendar, not by how long ago it was', () => {
  // Without a zone these strings are read as local time, so the results don't depend on where the
  // test runs.
  const now = new Date('2026-03-05T13:00:00')
  // 23:59 on the 4th is some thirteen hours ago yet counts as yesterday.
  const told = [
    '2026-03-05T00:05:00',
    '2026-03-05T13:07:00',
    '2026-03-04T23:59:00',
    '2026-03-03T23:59:00',
    '2009-01-02T08:00:00',
  ]
  expect(told.map((at) => olderTime(new Date(at), now, words))).toEqual([
    '12:05 AM',
    '1:07 PM',
    'yesterday',
    '03/03/26',
    '02/01/9',
  ])
  expect(olderTime(undefined, now, words)).toBe('')
})

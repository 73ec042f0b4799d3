/*
 * Checks how messages, days, cards and the unread line become rows. The views return plain
 * strings, so a whole list can be compared as text, with the pieces before a message joined to it
 * by " | ". A test that calls one maker twice is about what that maker keeps between lists.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { type ChatMessage, readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { holdsPiece, type TimelineRow } from '#kit/chat/timeline/TimelineRow.ts'
import { rowMaker, unreadLineKey } from './timelineRows.ts'

/**
 * Hours past 23 roll over: hour 30 is six in the morning of 2 January. The time is built from the
 * local calendar, as the days in the rows are.
 */
const message = (seq: number, hour: number, more: object = {}): ChatMessage =>
  readChatMessage(
    new JsonFields({
      id: `id-${seq}`,
      group_id: 'g',
      seq,
      sender_id: 's',
      body: `${seq}`,
      created_at: new Date(2026, 0, 1, hour).toISOString(),
      ...more,
    }),
  )
const maker = () =>
  rowMaker({
    message: ({ body }) => body,
    album: ({ messages }) => `album of ${messages.length}`,
    day: (time) => `day ${time.getDate()}`,
    unread: (count) => `${count} unread`,
  })
const read = (rows: readonly TimelineRow[]) =>
  rows.map(({ before, main }) => [...before, main].map(({ child }) => child).join(' | '))
const card = (name: string, hour: number) => ({ key: name, child: name, samay: new Date(2026, 0, 1, hour) })

test('days, the unread line and cards stand before the message that they belong to', () => {
  const messages = [message(1, 9), message(2, 10), message(3, 11, { hidden: true }), message(4, 30)]
  const firstUnread = { message: messages[1]!, count: 2 }
  const cards = [card('late sheet', 99), card('sheet', 10)]
  // The sheet has the same time as message 2 and so goes before it. The late sheet, of 5 January,
  // is later than every message, but the last shown one takes all cards still waiting. Its day
  // line goes in front of that card, while "stock", which has no time, counts as 0 and stays above
  // day 1.
  const rows = maker()({ messages, firstUnread, cards, head: [{ key: 'stock', child: 'stock' }] })
  expect(read(rows)).toEqual(['stock | day 1 | 1', 'sheet | 2 unread | 2', 'day 2 | late sheet | 4'])
  // With no message to stand before, each card becomes a row of its own, sorted by time.
  expect(read(maker()({ messages: [], cards }))).toEqual(['sheet', 'late sheet'])
})

test('whoever looks for the unread line does not find it where it stood before older unread messages came', () => {
  const make = maker()
  const [older, newer] = [message(1, 9), message(2, 10)] as const
  // Both calls go to the same maker, so a line remembered from the first list would show in the
  // second.
  const holdsLine = (messages: readonly ChatMessage[], first: ChatMessage) =>
    make({ messages, firstUnread: { message: first, count: 2 } }).some((row) => holdsPiece(row, unreadLineKey(older)))
  expect(holdsLine([newer], newer)).toBe(false)
  expect(holdsLine([older, newer], older)).toBe(true)
})

test('another look keeps the place of what was deleted, lets photos stand alone, and ends with pieces of its own', () => {
  const make = rowMaker({
    message: ({ hidden, seq }) => (hidden ? 'deleted' : `${seq}`),
    day: () => 'day',
    unread: () => 'unread',
    showsHidden: true,
  })
  // These two would form an album, but the maker above has no `album` view.
  const photo = (seq: number) =>
    message(seq, 9, { metadata: { album_id: 'a', album_index: seq, album_count: 2 }, attachments: [{ kind: 'image' }] })
  const messages = [message(1, 9, { hidden: true }), photo(2), photo(3)]
  const foot = [{ key: 'guide', child: 'guide' }]
  expect(read(make({ messages, foot }))).toEqual(['day | deleted', '2', '3', 'guide'])
  expect(read(make({ messages: [], foot }))).toEqual(['guide'])
})

test('an album stands once, and what hasn’t changed is the same row again', () => {
  const of = (index: number) => ({
    metadata: { album_id: 'a', album_index: index, album_count: 2 },
    attachments: [{ kind: 'image' }],
  })
  const make = maker()
  // The first and the last message differ in their key: one goes by its id, the other by its
  // client id "c".
  const messages = [message(1, 9), message(2, 9, of(0)), message(3, 9, of(1)), message(4, 9, { client_msg_id: 'c' })]
  const rows = make({ messages })
  expect(read(rows)).toEqual(['day 1 | 1', 'album of 2', '4'])
  // The new array is grouped into albums afresh, so the album's row survives by comparing its
  // count and messages. Message 6 repeats the client id "c", whose row is already in this list,
  // and is skipped: four rows, not five.
  const again = make({ messages: [...messages, message(5, 9), message(6, 9, { client_msg_id: 'c' })] })
  expect(again.slice(0, 3).map((row, at) => row === rows[at])).toEqual([true, true, true])
  expect(again).toHaveLength(4)
})

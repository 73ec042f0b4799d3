/*
 * Covers what the chat remembers: the history in a database, the timeline in memory, drafts in a
 * box and the hashes of checked photos. Each store has a limit or an owner of its own, and the
 * tests go to that edge: the message just too old, the person who signs in next, the write that
 * fails, the millisecond after the end.
 */
import { expect, test, vi } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatHistory } from './ChatHistory.ts'
import { type ChatMessage, readChatMessage } from './ChatMessage.ts'
import { ChatTextDraft } from './ChatTextDraft.ts'
import { ChatTimeline } from './ChatTimeline.ts'
import { mergeMessages } from './mergeMessages.ts'
import { PrecheckKept } from './PrecheckKept.ts'

/**
 * The number also gives the id, the text and the time in seconds, so one figure tells a message in
 * the expectations.
 */
const message = (seq: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  ...readChatMessage(new JsonFields({ id: `m${seq}`, group_id: 'g', seq, body: `${seq}` })),
  createdAt: new Date(seq * 1000),
  ...more,
})
const seqs = (messages: readonly ChatMessage[]) => messages.map(({ seq }) => seq)

test('the history keeps the last 120 of each group, for its owner alone, past a damaged row', async () => {
  const tools = testApp()
  const { app, clock, world } = tools
  await signIn(tools, '9000000003')
  const history = app.get(ChatHistory)
  const { generation } = app.session
  const many = Array.from({ length: 150 }, (_, index) => message(index + 1))
  history.put('g', many, generation)
  history.put('g', [message(151)], generation)
  await clock.move(500)
  // No time passes between this and the load, which must still contain both. 152 is the newest, so
  // 120 messages begin at 33, and the third from the end is the changed 150.
  history.put('g', [message(152), message(150, { body: 'changed' })], generation)
  const kept = await history.load('g', generation)
  expect([kept.length, kept[0]?.seq, kept.at(-1)?.seq, kept.at(-3)?.body]).toEqual([120, 33, 152, 'changed'])

  // A second way into the same database, to damage a row without the history's knowledge.
  const database = await app.platform.database.open('brevanto_chat_history.db', {
    version: 1,
    create: [],
    upgrade: () => [],
  })
  await database.run("UPDATE chat_history SET json = 'damaged' WHERE seq = 151")
  expect((await history.load('g', generation)).length).toBe(119)
  // `replace` drops all that the group had, and the later `put` adds to what it left.
  history.replace('g', [message(200), message(202)], generation)
  history.put('g', [message(203)], generation)
  expect(seqs(await history.load('g', generation))).toEqual([200, 202, 203])

  await signIn({ app, world }, '9000000001')
  // The old generation may neither write nor read any more, and the new person finds none of it.
  history.put('g', [message(1)], generation)
  expect(await history.load('g', generation)).toEqual([])
  expect(await history.load('g', app.session.generation)).toEqual([])
})

test('messages stand by their number, the failed ones by their time, and each once', () => {
  const timeline = new ChatTimeline()
  for (const seq of [5, 2, 9, 3]) timeline.put(message(seq))
  // `m5` is known with the higher number 5, so 4 is refused. `m2` rises from 2 to 10 and leaves
  // its old place.
  expect(timeline.put(message(4, { id: 'm5' }))).toBe(false)
  expect(timeline.put(message(10, { id: 'm2' }))).toBe(true)
  expect(seqs(timeline.messages)).toEqual([3, 5, 9, 10])

  // Waiting rows have no id and the number 0; only their time and their own id place them.
  const row = (clientMsgId: string, second: number, more: Partial<ChatMessage> = {}) =>
    message(0, {
      id: '',
      clientMsgId,
      createdAt: new Date(second * 1000),
      sendState: 'queued',
      body: clientMsgId,
      ...more,
    })
  timeline.put(message(11, { clientMsgId: 'done' }))
  timeline.put(message(12, { clientMsgId: 'paper' }))
  // `done` gives way to the sent message 11, but the row with a paper review takes the place of
  // 12. The failure of second 4 stands between 3 and 5; queued rows come last.
  const pending = [
    row('late failure', 99, { sendState: 'failed' }),
    row('done', 1),
    row('queued', 2),
    row('failure', 4, { sendState: 'failed' }),
    row('paper', 5, { metadata: { paper_review: {} } }),
    row('echoed', 6),
  ]
  const farBack = message(1)
  // 13 replaces the row `echoed`, 9 is there already, and 1 lies before the oldest of the timeline
  // and is left out.
  const echoes = [message(13, { clientMsgId: 'echoed' }), message(9), message(8, { id: 'other' }), farBack]
  expect(mergeMessages(timeline, echoes, pending).map(({ body }) => body)).toEqual(
    '3, failure, 5, 8, 9, 10, 11, 13, late failure, queued, paper'.split(', '),
  )
})

test('a draft belongs to one person and one group, ends as it was typed last, and outlives a full phone', async () => {
  const { app } = testApp()
  const box = app.platform.boxes.open('chat_text_drafts')
  const put = vi.spyOn(box, 'putAll')
  // A new object each time, so nothing that is read comes from a field of the one that saved.
  const draft = (userId: string) => new ChatTextDraft(app, { tenantId: 't:1', userId, groupId: 'g' })
  const kept = (text: string) => ({ text, clientMsgId: `id of ${text}` })
  const typed = ['h', 'he', 'hel', 'hello'].map((text) => draft('a').save(kept(text)))
  expect(await Promise.all(typed)).toEqual([true, true, true, true])
  expect([await draft('a').read(), await draft('b').read()]).toEqual([kept('hello'), { text: '', clientMsgId: '' }])
  // Four saves in a row cost one write, and each still learns that it succeeded.
  expect(put).toHaveBeenCalledTimes(1)
  put.mockRejectedValueOnce(new Error('No room'))
  expect(await draft('a').save(kept('hello there'))).toBe(false)
  // The box refused the text, yet it is read back in this session.
  expect((await draft('a').read()).text).toBe('hello there')
  // An empty draft removes its entry instead of storing an empty one.
  expect(await draft('a').save(kept(''))).toBe(true)
  expect(await box.keys()).toEqual([])
  expect(() => draft('')).toThrow('Draft scope must be complete')
})

test('the server’s checks are remembered for a hundred minutes, the last two hundred of them', async () => {
  const { app, clock } = testApp()
  const kept = app.get(PrecheckKept)
  const hash = (index: number) => index.toString(16).padStart(64, '0')
  // Capital letters are no valid hash here, and `keep` ignores it without a word.
  kept.keep('F'.repeat(64))
  expect(kept.isKept('F'.repeat(64))).toBe(false)
  // These are 201 hashes, one more than fit, so the first kept is dropped.
  for (let index = 0; index <= 200; index++) kept.keep(hash(index))
  expect([0, 1, 200].map((index) => kept.isKept(hash(index)))).toEqual([false, true, true])
  await clock.move(6_000_000)
  // The last millisecond of the hundred minutes still counts.
  expect(kept.isKept(hash(1))).toBe(true)
  await clock.move(1)
  expect(kept.isKept(hash(1))).toBe(false)
})

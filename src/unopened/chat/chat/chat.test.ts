/*
 * Checks the text helpers, the way a run of messages and its slip answers are derived, the marking
 * of search hits, and the search state. The first three tests work on plain values built by
 * `message` or written inline. The last signs in to a test app with its own clock and counts the
 * requests sent, so its steps depend on their order.
 */
import { expect, test, vi } from 'vitest'
import { demoId } from '#backend/demo.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { OlderMessages } from './OlderMessages.ts'
import { readParchaAnswer } from './ParchaQuestion.ts'
import { markedParts, SearchState } from './SearchState.ts'
import { classicStatus, fileLine, ledgerMark, quotedWords, recordStatus } from './words.ts'

const message = (json: object) => readChatMessage(new JsonFields(json))

test('what the older looks say of files, quotes, groups and ledger entries', () => {
  const file = (name: string, size: number, pages: number) => fileLine({ name, size, pages })
  // 1536 bytes show as 2 KB, while 1023 stay in bytes. 'bill' has no dot, so lastIndexOf gives -1
  // and the slice starts at 0: the whole name stands as the kind. Zero pages and zero size drop
  // out of the line.
  expect([file('bill.pdf', 1536, 2), file('bill.pdf', 1023, 1), file('bill', 0, 0)]).toEqual([
    '2 panne · 2 KB · PDF',
    '1 panna · 1023 B · PDF',
    'BILL',
  ])
  const quoted = (json: object) => quotedWords(message(json), 'parcha')
  const photo = { kind: 'image', name: 'a.jpg' }
  // The order of precedence: hidden beats the body, the body beats an attachment, and a photo
  // without words is called by the given word and not by its name.
  expect([
    quoted({ body: 'gone', hidden: true }),
    quoted({ body: 'words', attachments: [photo] }),
    quoted({ attachments: [photo] }),
    quoted({ attachments: [{ kind: 'file', name: 'bill.pdf' }] }),
    quoted({}),
  ]).toEqual(['ye message hata diya gaya', 'words', 'parcha', 'bill.pdf', ''])

  // The empty name must not leave a stray comma in the member line.
  const group = { kind: 'shop', typing: [], isConnected: true, members: ['Ravi', '', 'Asha'] }
  const typing = { ...group, typing: ['Ravi', 'Asha', 'Koi'] }
  // Typing wins over the rest and names two people at most, so 'Koi' is left out. Next come the
  // lost connection, the direct chat and the members.
  expect([
    classicStatus(typing),
    classicStatus({ ...group, isConnected: false }),
    classicStatus({ ...group, kind: 'dm' }),
    classicStatus({ ...group, members: [] }),
    classicStatus(group),
  ]).toEqual(['Ravi, Asha likh raha hai…', 'jud raha hai…', 'ek-se-ek baat', 'online', 'Ravi, Asha'])
  // Here known members win over a lost connection, unlike in classicStatus. Joining is told when
  // there are no names to show.
  expect([
    recordStatus(typing),
    recordStatus({ ...group, isConnected: false }),
    recordStatus({ ...group, members: [], isConnected: false }),
    recordStatus({ ...group, members: [] }),
  ]).toEqual(['Ravi, Asha likh raha hai…', 'Ravi, Asha', 'jud raha hai…', ''])

  // The first text holds words of both the teal and the red mark. Red is looked for first, so it
  // wins; 'REJECT' matches because the body is lowercased.
  const tones = ['Darj ho gaya, phir REJECT', 'पर्चा किताब में दर्ज', 'मंज़ूरी बाक़ी है', 'Namaste'].map(
    (text) => ledgerMark(text)?.tone,
  )
  expect(tones).toEqual(['red', 'teal', 'amber', undefined])
})

test('the last answer to a slip question counts, and a new speaker or day begins a run', () => {
  // Letter case, outer spaces and the dash don't matter. A missing number, words after it or a
  // number of thirty digits make it no answer.
  const answers = ['q12 - 3', ' Q12 1 ', 'Q12', 'Q12 3 peti', `Q1 ${'9'.repeat(30)}`].map(
    (text) => readParchaAnswer(text)?.option,
  )
  expect(answers).toEqual([3, 1, undefined, undefined, undefined])
  // Hour 33 rolls over to nine o'clock on the next day, in local time.
  const at = (hour: number) => new Date(2026, 0, 1, hour).toISOString()
  const messages = [
    { id: '1', sender_id: 'a', body: 'q12 - 3', created_at: at(9) },
    { id: '2', sender_id: 'a', body: 'Q12 1', created_at: at(9) },
    { id: '3', sender_id: 'b', body: 'Q12 2', hidden: true, created_at: at(9) },
    { id: '4', sender_id: 'b', created_at: at(9) },
    { id: '5', sender_id: 'b', created_at: at(33) },
    { id: '6', kind: 'system', created_at: at(33) },
    { id: '7', kind: 'system', created_at: at(33) },
  ].map(message)
  const all = new OlderMessages({ messages })
  // Messages 1 and 2 both answer Q12, and the later one gives 1. Message 3 says 2, but it is
  // hidden and doesn't count.
  expect([...all.slipAnswers]).toEqual([['Q12', 1]])
  // 2 and 4 go on with the sender before them. 5 has the same sender on a new day, and 7 starts
  // anew although 6 is a system message of the same day.
  expect([...all.starts]).toEqual(['m-1', 'm-3', 'm-5', 'm-6', 'm-7'])
})

test('what was looked for is marked in any letters, wherever it stands', () => {
  // Plain text and hits take turns, beginning with plain text. A hit at the very start therefore
  // leaves an empty string before it, which keeps hits at the odd indexes.
  expect(markedParts('Parcha, PARCHA?', 'parcha')).toEqual(['', 'Parcha', ', ', 'PARCHA', '?'])
  // 'İ' becomes two code units when lowercased, so positions found in a lowercased copy would lie
  // three too far to the right here.
  expect(markedParts('İİİ bill 5', 'BILL')).toEqual(['İİİ ', 'bill', ' 5'])
  expect(markedParts('कल का हिसाब', 'हिसाब')).toEqual(['कल का ', 'हिसाब', ''])
  // An open bracket in the search text is plain text; taken as a regular expression it would
  // throw.
  expect(markedParts('1+1 (2)', '(2')).toEqual(['1+1 ', '(2', ')'])
})

test('the server is asked once one has stopped typing, and only for what stands there now', async () => {
  const tools = testApp()
  const { app, clock, order, sent } = tools
  await signIn(tools, '9000000003')
  const state = new SearchState(app, demoId(`sales group of ${demoId('Balaji Wines Main Road')}`))
  const asked = () => sent.filter((call) => call.endsWith('/search')).length
  // The clock moves 300 ms after each write, and no request has left after the four short texts.
  const type = async (text: string) => {
    state.write(text)
    await clock.move(300)
  }
  for (const text of ['h', 'hi', 'his', '  a ']) await type(text)
  expect(asked()).toBe(0)
  // Asked for directly, '  a ' is still too short: four characters, but one without its spaces.
  state.search()
  expect([state.isTooShort, state.hits]).toEqual([true, undefined])
  await type('hisaab')
  await clock.move(50)
  await vi.waitFor(() => expect(state.hits?.value?.[0]?.body.toLowerCase()).toContain('hisaab'))
  expect([asked(), state.hits!.value!.length]).toEqual([1, expect.any(Number)])

  // The answer to an earlier word never stands under the one of now.
  const earlier = state.hits
  // From here on, calls under this path answer with status 500, so the search for 'stock' must
  // fail.
  await order('fail', { path: '/api/chat/groups', status: 500 })
  state.write('stock')
  state.search()
  await settle()
  expect([state.hits === earlier, state.hits?.hasFailed, state.hits?.value]).toEqual([false, true, undefined])
  state.clear()
  expect([state.hits, state.text]).toEqual([undefined, ''])
})

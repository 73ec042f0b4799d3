/*
 * Runs the chat's calls and readers against a test server that can be told to refuse, to break off
 * or to answer nonsense. What matters throughout is that a call resolves to a status, with a value
 * or a reason, where the network or the answer is bad, and that one odd field doesn't spoil the
 * rest. Calls that carry a session's generation are also tried after somebody else has signed in.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { postCashCount } from '#data/money/day-reports/declarationCalls.ts'
import { ChatApi } from './ChatApi.ts'
import { ChatCapabilities } from './ChatCapabilities.ts'
import { chatMessageJson, readChatMessage } from './ChatMessage.ts'
import { readChatMessageStatus } from './ChatMessageStatus.ts'
import { directory, groupInfo, listGroups } from './groupCalls.ts'
import { attachPrechecked, mediaTypeOf, uploadMedia, uploadSeconds } from './mediaCalls.ts'
import { isValidPaperReview } from './paperReview.ts'
import { messageStatuses } from './receiptCalls.ts'

/**
 * `api` belongs to the same app, so a test can change the person beneath it.
 */
async function signedIn() {
  const tools = testApp()
  await signIn(tools, '9000000003')
  return { ...tools, api: tools.app.get(ChatApi) }
}

// The outer code wins over the inner one, while the text is taken from the inner object, in Hindi
// if there is any. A fraction of a kilobyte is cut off, and a body that is no object leaves the
// bare status.
test.each([
  [
    { code: 'a', error: 'Text', limit_kb: 200.7 },
    { code: 'a', said: 'Text', limitKb: 200 },
  ],
  [{ error: { code: 'b', message: 'English', message_hi: 'हिन्दी' } }, { code: 'b', said: 'हिन्दी' }],
  [
    { code: 'a', error: { code: 'b', error: 'Inner' } },
    { code: 'a', said: 'Inner' },
  ],
  [['a list'], {}],
])('a refusal %j is read', async (body, read) => {
  const { api, order } = await signedIn()
  await order('fail', { path: '/api/chat/groups', status: 404, body })
  expect(await listGroups(api)).toEqual({ status: 404, ...read })
})

// Three failures that a caller must tell apart: a broken connection has no status, a 200 of the
// wrong shape becomes 502, and a call for an ended session counts as unanswered.
test('no answer is 0 and an odd one 502; another session sends nothing', async () => {
  const { api, order, app, sent, world } = await signedIn()
  await order('fail', { path: '/api/chat/groups', cut: true })
  expect(await listGroups(api)).toMatchObject({ status: 0 })
  await order('fail', { path: '/api/chat/groups', status: 200, body: { groups: 'none' } })
  expect(await listGroups(api)).toEqual({ status: 502, reason: 'unreadable' })
  // Taken before the next person signs in, so the cash count below still belongs to the first.
  const { generation } = app.session
  await signIn({ app, world }, '9000000001')
  expect(await postCashCount(api, 'g', {}, generation)).toMatchObject({ status: 0 })
  // The status alone could also mean a lost answer; the list of sent calls proves that nothing
  // left the phone.
  expect(sent.filter((call) => call.endsWith('cash-counts'))).toEqual([])
})

test('one odd field costs neither a group, nor its details, nor a colleague', async () => {
  const { api, order } = await signedIn()
  // `fail` with status 200 replaces the server's own answer by any body.
  const answer = (path: string, body: object) => order('fail', { path: `/api/chat/${path}`, status: 200, body })
  const odd = { unread: '3', muted: 'no', last_body: 5, workspace: { shop_ids: 'one' }, avatar_revision: {} }
  // Numbers and texts are converted into each other where that works, so `'3'` is 3 and 5 is
  // `'5'`. A flag isn't guessed from a word: `'no'` and `'yes'` both read as false.
  await answer('groups', { groups: [{ id: 'a', ...odd }, { id: 'b' }] })
  expect((await listGroups(api)).value).toMatchObject([
    { id: 'a', unread: 3, lastBody: '5', muted: false },
    { id: 'b' },
  ])
  await answer('groups/a/info', { id: 'a', members: [{ user_id: 7, role: {}, is_me: 'yes' }] })
  expect((await groupInfo(api, 'a')).value?.members).toMatchObject([{ userId: '7', role: '', isMe: false }])
  await answer('directory', { users: [{ id: 'u', phone: 9000000003 }] })
  expect((await directory(api)).value).toMatchObject([{ id: 'u', phone: '9000000003' }])
})

test('a message keeps everything on its way to the disk and back, and odd ones are read as far as they go', () => {
  const json = {
    id: 'm',
    group_id: 'g',
    seq: 7.9,
    kind: 'system',
    attachments: [{ media_id: 'a', pages: 2 }, 'odd'],
    created_at: '2026-01-15T06:30:00.123456Z',
    actor_name: '  Ramesh ',
    message_key: ' sale_posted ',
    params: { items: 4 },
  }
  // The key and its parameters move into the metadata, the key trimmed, and 7.9 is cut to 7.
  const message = readChatMessage(new JsonFields(json))
  expect(message).toMatchObject({
    seq: 7,
    actorName: 'Ramesh',
    metadata: { message_key: 'sale_posted', params: { items: 4 } },
  })
  // Equality of the whole message catches a field that the writer forgets or that is changed by a
  // second reading.
  expect(readChatMessage(new JsonFields(chatMessageJson(message)))).toEqual(message)
  // A blank key and parameters that are a list leave nothing behind in the metadata.
  const odd = readChatMessage(new JsonFields({ id: 5, attachments: 'none', message_key: ' ', params: [], metadata: 3 }))
  expect(odd).toMatchObject({ id: '5', kind: 'text', attachments: [], metadata: {} })
})

test('receipts that can’t be true are refused', async () => {
  // The base is valid: three recipients, one delivered, none read. Each case below spoils one
  // field.
  const status = (counts: object) =>
    readChatMessageStatus(
      new JsonFields({
        message_id: 'm',
        group_id: 'g',
        tracked: true,
        recipient_count: 3,
        delivered_count: 1,
        read_count: 0,
        ...counts,
      }),
    )
  expect(status({}).deliveredCount).toBe(1)
  // Nobody can read what hasn't been delivered, nor can more receive it than there are recipients,
  // and an untracked message has no counts.
  expect(() => status({ read_count: 2 })).toThrow('Receipt counts disagree')
  expect(() => status({ recipient_count: 0 })).toThrow('Receipt counts disagree')
  expect(() => status({ tracked: false })).toThrow('Receipt counts disagree')
  expect(() => status({ read_count: 0.5 })).toThrow('Invalid receipt count')
  const { api, order } = await signedIn()
  // Its zeros fit an untracked message; what doesn't fit is the group, as `g` was asked about.
  const other = {
    message_id: 'm',
    group_id: 'other',
    tracked: false,
    recipient_count: 0,
    delivered_count: 0,
    read_count: 0,
  }
  await order('fail', { path: '/api/chat/groups/g/message-status', status: 200, body: { statuses: [other] } })
  expect(await messageStatuses(api, 'g', ['m'])).toEqual({ status: 0 })
})

test('a file is what its bytes say, has the time that it needs, and may be known already', async () => {
  const pdf = new Blob(['%PDF-1.4 and more'])
  // The first bytes decide against the ending. Bytes that say nothing give an empty type, even if
  // the name promises a photo.
  expect(await mediaTypeOf(new Blob([new Uint8Array([0xff, 0xd8, 0xff, 0xe0])]), 'bill.pdf')).toBe('image/jpeg')
  expect(await mediaTypeOf(pdf, 'photo.jpg')).toBe('application/pdf')
  expect(await mediaTypeOf(new Blob(['????']), 'photo.heic')).toBe('')
  expect([1_000_000, 20_000_000].map(uploadSeconds)).toEqual([100, 360])
  const { api, app } = await signedIn()
  const { generation } = app.session
  const [group] = (await listGroups(api)).value!
  const file = { groupId: group!.id, name: 'a.jpg', generation }
  // `file` names a group and a file but brings no content.
  expect(await uploadMedia(api, file)).toMatchObject({ status: 422, code: 'file_missing' })
  // Well formed as a hash, but the server has never seen such a file.
  expect(await attachPrechecked(api, { ...file, sha256: 'f'.repeat(64) })).toMatchObject({ status: 404 })
})

// The album's keys and the paper mark may stand beside the review. One unknown key, beside it or
// within it, refuses the whole.
test('a paper review is taken only as agreed', () => {
  const review = { contract: 'paper-review-delivery-v1', mode: 'hold_only', reason: 'document_checks_pending' }
  expect(isValidPaperReview({ paper_review: review, album_id: 'a', _kaagaz: true })).toBe(true)
  expect(isValidPaperReview({ paper_review: review, album_id: 'a', note: 'x' })).toBe(false)
  expect(isValidPaperReview({ paper_review: { ...review, state: 'pending' } })).toBe(false)
})

// Three calls in all: the failed one, whose answer isn't kept, one that both simultaneous askers
// share and the later one reuses, and one for the next person.
test('the server is asked once a session what it can do with photos', async () => {
  const { app, order, sent, world } = await signedIn()
  const capabilities = app.get(ChatCapabilities)
  await order('fail', { path: '/api/chat/capabilities', status: 500 })
  expect((await capabilities.ask()).normalPhoto).toBe(false)
  const both = await Promise.all([capabilities.ask(), capabilities.ask()])
  expect([...both, await capabilities.ask()].every(({ normalPhoto }) => normalPhoto)).toBe(true)
  await signIn({ app, world }, '9000000001')
  expect((await capabilities.ask()).photoMarkup).toBe(true)
  expect(sent.filter((call) => call === 'GET /api/chat/capabilities')).toHaveLength(3)
})

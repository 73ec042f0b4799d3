/*
 * Drives ChatGroupController against a test server whose clock, network, app state and live line
 * the tests steer by hand. shop() signs in the user, picks one group and hands out the helpers:
 * orders make the server fail, wait or speak, the controller takes in the result, and the checks
 * read what a screen would show. Because most delays run on the test clock, a check often needs
 * clock.move first and then vi.waitFor, which lets the promises finish. A second phone shares the
 * same server and clock, so one move of the clock takes both along.
 */
import { autorun, observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import type { Database, SqlValue } from '#platform/database/Databases.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { ChatApi } from './ChatApi.ts'
import { ChatGroupController } from './ChatGroupController.ts'
import { ChatHistory } from './ChatHistory.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { ChatOutbox } from './ChatOutbox.ts'
import { listGroups } from './groupCalls.ts'
import { hideMessage } from './messageCalls.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'

/**
 * Signs in before it asks for the groups, since the controller takes its user and session
 * generation when it is made. A controller built ahead of the sign-in would belong to another
 * session and do nothing.
 */
async function shop() {
  const connectivity = testConnectivity()
  const lifecycle = testLifecycle()
  const tools = testApp({ connectivity, lifecycle })
  const { app, world, clock, order } = tools
  await signIn(tools, MANAGER)
  const groups = (await listGroups(app.get(ChatApi))).value!
  const group = groups.find(({ name }) => name === 'Balaji Wines Main Road')!
  const openGroup = async (on: App = app) => {
    const chat = new ChatGroupController(on, group)
    // Not awaited, because start() ends only after the roster has been fetched too. The two waits
    // below are for what the tests need: a live line, and messages or the certainty that there are
    // none.
    void chat.start()
    await vi.waitFor(() => expect(chat.connected).toBe(true))
    await vi.waitFor(() => expect(chat.loading).toBe(false))
    return chat
  }
  /** Somebody else with a phone of his own. */
  const colleague = async (phone: string) => {
    // The clock, the server and the sockets are shared, but the platform is new, so that
    // connectivity and lifecycle changes of the first app don't reach this one.
    const other = new App(testPlatform({ clock, fetch: world.fetch, sockets: world.sockets }))
    await signIn({ app: other, world }, phone)
    return other
  }
  // Goes straight to the server in the salesman's name, past any outbox, so the manager's
  // controller gets it as somebody else's message.
  const say = (body: string) => order('message', { group_id: group.id, from: SALESMAN, body })
  return { ...tools, connectivity, lifecycle, group, openGroup, colleague, say }
}

const bodies = (chat: ChatGroupController, last: number) => chat.visibleMessages.slice(-last).map(({ body }) => body)

test('a group opened again stands there at once, also without the network, and catches up when it is back', async () => {
  const { openGroup, open, group, connectivity, order, say, clock, lifecycle } = await shop()
  const before = await openGroup()
  await vi.waitFor(() => expect(before.visibleMessages).toHaveLength(50))
  const shown = before.visibleMessages.map(({ id }) => id)
  lifecycle.leave()
  before.dispose()

  // The failures outlast the lack of a network, so that what is shown next can only come from the
  // phone itself.
  await order('fail', { path: '/', times: 3, status: 503 })
  connectivity.become('none')
  const after = new ChatGroupController(open(), group)
  void after.start()
  await vi.waitFor(() => expect(after.visibleMessages.map(({ id }) => id)).toEqual(shown))
  // Loading ends with the remembered messages, but whether there are older ones isn't claimed
  // before the server has answered.
  expect([after.loading, after.hasMore]).toEqual([false, false])
  // Holds the objects themselves, not their ids. Of the 50, the oldest makes room for the new
  // message, and the other 49 must still be the very same objects afterwards.
  const held = new Set(after.visibleMessages)
  await say('While you were away')
  connectivity.become('wifi')
  // Ten seconds are the controller's RESYNC_MS, so it asks once more should the first request
  // after the return have met a failure.
  await clock.move(10_000)
  await vi.waitFor(() => expect(bodies(after, 1)).toEqual(['While you were away']))
  expect(after.hasMore).toBe(true)
  // Another object would be drawn anew.
  expect(after.visibleMessages.filter((message) => held.has(message))).toHaveLength(49)
  // The list and a search for an older message may ask at the same time.
  expect(await Promise.all([after.loadOlder(), after.loadOlder()])).toEqual([40, 40])
  // 50 held and one page of 40 make 90. Had the two calls fetched different pages, it would be
  // 130.
  expect(new Set(after.visibleMessages.map(({ seq }) => seq)).size).toBe(90)
})

test('a window that gets the files late shows what lies in them all the same', async () => {
  const { openGroup, open, group, order, platform, lifecycle } = await shop()
  const before = await openGroup()
  await vi.waitFor(() => expect(before.visibleMessages).toHaveLength(50))
  await before.loadOlder()
  lifecycle.leave()
  before.dispose()
  // With the chat calls failing, whatever appears from here on was kept on the phone.
  await order('fail', { path: '/api/chat', times: 99, status: 503 })
  const files = observable({ kept: 'memory' as 'memory' | 'file' })
  const late = open()
  // Stands in for a database whose rows can't be read yet: queries find nothing while kept is
  // "memory", and reach the real file after that.
  const openLate = async (...how: Parameters<typeof platform.database.open>) => {
    const file = await platform.database.open(...how)
    const all = async (sql: string, values?: readonly SqlValue[]) =>
      files.kept === 'file' ? file.all(sql, values) : []
    // A getter, because the spread would copy the value of that moment. Read through the
    // observable, the later change is noticed by whoever observes it.
    return Object.defineProperty({ ...file, all }, 'kept', { get: () => files.kept }) as Database
  }
  // Has to happen before the controller is made, so that what it opens from then on is the late
  // database.
  Object.assign(late.platform, { database: { ...platform.database, open: openLate } })
  const chat = new ChatGroupController(late, group)
  void chat.start()
  // The last ones stand there without the database.
  await vi.waitFor(() => expect(chat.visibleMessages).toHaveLength(60))
  runInAction(() => {
    files.kept = 'file'
  })
  // The 50 of the first opening and the 40 of loadOlder, without a word from the server.
  await vi.waitFor(() => expect(chat.visibleMessages).toHaveLength(90))
})

test('messages missed while the line was down come before the one that tells of them', async () => {
  const { openGroup, order, say, clock } = await shop()
  const chat = await openGroup()
  await order('sockets/close', {})
  for (const body of ['one', 'two', 'three']) await say(body)
  await clock.move(1000)
  await vi.waitFor(() => expect(chat.connected).toBe(true))
  // Makes sure that the gap is still open when the next message comes. Were the three here
  // already, the order checked below would prove nothing.
  expect(bodies(chat, 3)).not.toContain('three')
  await say('four')
  await vi.waitFor(() => expect(bodies(chat, 4)).toEqual(['one', 'two', 'three', 'four']))
})

test('a message that is deleted far back leaves no hole before the others', async () => {
  const { openGroup, colleague } = await shop()
  const mine = await openGroup()
  const theirs = await openGroup(await colleague(SALESMAN))
  const oldest = mine.visibleMessages[0]!.seq
  // More than 50 below the oldest held here, so it is neither on this phone nor in the next page
  // of 40.
  const isFarBack = ({ senderId, hidden, seq }: ChatMessage) => senderId === theirs.me && !hidden && seq < oldest - 50
  while (!theirs.visibleMessages.some(isFarBack)) await theirs.loadOlder()
  expect((await theirs.deleteForEveryone(theirs.visibleMessages.find(isFarBack)!)).value).toBe(true)
  await theirs.sendText('Later')
  // Sent after the deletion, it marks the point at which the news of that deletion has had its
  // turn.
  await vi.waitFor(() => expect(bodies(mine, 1)).toEqual(['Later']))
  await mine.loadOlder()
  // The page of 40 and the message that was the oldest before: with 100 as the oldest, the numbers
  // run from 60 to 100. If the deleted one counted as the oldest held, the page would be fetched
  // from before it and these would be missing.
  expect(mine.visibleMessages.slice(0, 41).map(({ seq }) => seq)).toEqual(
    [...Array(41)].map((_, at) => oldest - 40 + at),
  )
})

test('whoever reads further up when the server answers keeps what he reads', async () => {
  const { openGroup, open, group, order, say, clock, lifecycle } = await shop()
  const before = await openGroup()
  const shown = await vi.waitFor(() => {
    expect(before.visibleMessages).toHaveLength(50)
    return before.visibleMessages.map(({ id }) => id)
  })
  lifecycle.leave()
  before.dispose()
  await order('fail', { path: '/', times: 3, status: 503 })
  const after = new ChatGroupController(open(), group, { isFurtherUp: () => true })
  void after.start()
  await vi.waitFor(() => expect(after.visibleMessages).toHaveLength(50))
  // More than the 50 of one opening, so the newest messages alone wouldn't join on to those
  // already shown.
  for (let n = 1; n <= 60; n++) await say(`new ${n}`)
  await clock.move(10_000)
  await vi.waitFor(() => expect(bodies(after, 1)).toEqual(['new 60']))
  // The id of the new message isn't known beforehand, so its body stands in for it. The 50 old
  // ones followed directly by "new 1" show that nothing was dropped and no gap was left.
  expect(after.visibleMessages.slice(0, 51).map(({ id, body }) => id && (body === 'new 1' ? body : id))).toEqual([
    ...shown,
    'new 1',
  ])
  expect(await after.loadOlder()).toBe(40)
})

test('an own message is on the screen once at every moment, whichever news of it comes first', async () => {
  const { openGroup, order, clock, group } = await shop()
  const chat = await openGroup()
  const messages = { path: `/api/chat/groups/${group.id}/messages`, method: 'POST' }
  for (const first of ['socket', 'answer']) {
    const seen: string[] = []
    // Runs at each change of the list and notes the states of all copies. Two at once would be
    // noted as "sending and sent", a missing one as "".
    const stop = autorun(() => {
      const copies = chat.visibleMessages.filter(({ body }) => body === first)
      seen.push(copies.map(({ sendState }) => sendState).join(' and '))
    })
    // Holds back the answer to the POST, so the live line is first with the news. In the other
    // round the line is closed and the answer comes first.
    if (first === 'socket') await order('delay', { ...messages, ms: 1000 })
    else await order('sockets/close', {})
    await chat.sendText(first)
    // In the first round the clock hasn't moved yet, so "sent" can only come from the live line
    // while the row still waits in the outbox.
    await vi.waitFor(() => expect(seen.at(-1)).toBe('sent'))
    await clock.move(20_000)
    await vi.waitFor(() => expect(chat.pending).toEqual([]))
    stop()
    expect(new Set(seen)).toEqual(new Set(['', 'queued', 'sending', 'sent']))
    // The empty note may only be the first, from before the sending. A later one would mean that
    // the message had vanished for a moment.
    expect(seen.lastIndexOf('')).toBe(0)
    await vi.waitFor(() => expect(chat.connected).toBe(true))
  }
})

test('a paper for review stays on its way until the server has promised to hold its money', async () => {
  const { openGroup, order, clock, group, app } = await shop()
  const chat = await openGroup()
  await app.platform.files.write('tray/bill.jpg', 'a bill')
  const metadata = {
    paper_review: { contract: 'paper-review-delivery-v1', mode: 'hold_only', reason: 'document_checks_pending' },
    _paper_review_source_v1: { source_id: 'tray/bill.jpg', sha256: await sha256('a bill') },
  }
  await order('delay', { path: `/api/chat/groups/${group.id}/messages`, method: 'POST', ms: 1000 })
  await chat.sendText('', { files: ['tray/bill.jpg'], metadata })
  const last = () => chat.visibleMessages.at(-1)!
  await clock.move(10_000)
  // Until the configuration is there, the review seems switched off.
  expect(last().sendState).toBe('uploading')
  app
    .get(AppConfig)
    .apply({ features: { precheck_auto_document: { on: true }, precheck_review_delivery: { on: true } } })
  // Asks the outbox to try again now that the features are on, instead of waiting for its own next
  // attempt.
  void app.get(ChatOutbox).drain()
  await vi.waitFor(() => expect(last().sendState).toBe('sending'))
  await clock.move(900)
  // 900 of the 1000 ms are over. News by the live line mustn't settle it, as onSocketMessage
  // leaves out a paper for review that is still pending; only the answer does, 100 ms later.
  expect(last().sendState).toBe('sending')
  await clock.move(100)
  await vi.waitFor(() => expect(last().metadata.paper_review).toMatchObject({ financial_status: 'blocked' }))
  expect(chat.pending).toEqual([])

  // The metadata still carries the hash of the first content, which no longer fits the file.
  await app.platform.files.write('tray/bill.jpg', 'another bill')
  await chat.sendText('', { files: ['tray/bill.jpg'], metadata })
  await vi.waitFor(() => expect(last().lastError).toBe('paper_review_delivery_failed'))
})

test('ticks, read marks and typing follow the other phone', async () => {
  const { openGroup, colleague, clock, lifecycle } = await shop()
  const mine = await openGroup()
  await mine.sendText('Read me')
  // A message has no id until the server has taken it, and its ticks are looked up by that id.
  await vi.waitFor(() => expect(mine.visibleMessages.at(-1)?.id).not.toBe(''))
  const { id, seq } = mine.visibleMessages.at(-1)!
  const ticks = async () => {
    // Receipts are fetched with a delay, so each try of waitFor moves the clock on by another
    // second.
    await clock.move(1000)
    const status = mine.statusOf(id)
    return status && [status.deliveredCount, status.readCount]
  }
  await vi.waitFor(async () => expect(await ticks()).toEqual([0, 0]))

  const other = await colleague(SALESMAN)
  let isSeen = false
  // Fetched but not before his eyes: this must count as delivered and not as read, until isSeen
  // turns true.
  const theirs = new ChatGroupController(other, mine.group, { isSeen: () => isSeen })
  void theirs.start()
  await vi.waitFor(async () => expect(await ticks()).toEqual([1, 0]))
  isSeen = true
  await theirs.markRead()
  await vi.waitFor(async () => expect(await ticks()).toEqual([1, 1]))
  await mine.refreshRoster()
  expect(mine.roster.find(({ name }) => name === 'Suresh Yadav')?.lastReadSeq).toBe(seq)

  theirs.sendTyping()
  await vi.waitFor(() => expect(mine.typingNames).toEqual(['Suresh Yadav']))
  await clock.move(5100)
  expect(mine.typingNames).toEqual([])
  expect(theirs.typingNames).toEqual([])

  // Hides only the manager's app. His controller still hears the message and calls markRead, which
  // mustn't count while nobody looks.
  lifecycle.become('hidden')
  await theirs.sendText('Not seen yet')
  await vi.waitFor(() => expect(bodies(mine, 1)).toEqual(['Not seen yet']))
  const readByMe = () => theirs.roster.find(({ name }) => name === 'Vikram Rao')?.lastReadSeq
  await theirs.refreshRoster()
  expect(readByMe()).toBeLessThanOrEqual(seq)
  lifecycle.become('front')
  await vi.waitFor(async () => {
    await theirs.refreshRoster()
    // The number after the first message's, that of "Not seen yet". Coming to the front marks it
    // as read without a call from the test.
    expect(readByMe()).toBe(seq + 1)
  })
})

test('a chat left open in a hidden app asks nothing, still hears, and is up to date when it is seen again', async () => {
  const { openGroup, lifecycle, clock, sent, say } = await shop()
  const chat = await openGroup()
  lifecycle.become('hidden')
  // Lets requests that are already on their way end, before the list of sent ones is emptied in
  // place.
  await clock.move(2000)
  sent.length = 0
  // Sixty beats of the resync and thirteen of the roster, all of which must be skipped while the
  // app is hidden.
  await clock.move(600_000)
  expect(sent).toEqual([])
  await say('Heard all the same')
  await vi.waitFor(() => expect(bodies(chat, 1)).toEqual(['Heard all the same']))
  lifecycle.become('front')
  await vi.waitFor(() => expect(sent).toContain(`GET /api/chat/groups/${chat.group.id}/receipts`))
})

test('what is deleted for all, or in a group that one has left, stays on no phone', async () => {
  const { openGroup, colleague, group, order, clock } = await shop()
  const mine = await openGroup()
  await mine.sendText('A secret')
  const other = await colleague(SALESMAN)
  const theirs = await openGroup(other)
  await vi.waitFor(() => expect(bodies(theirs, 1)).toEqual(['A secret']))
  expect((await theirs.deleteForEveryone(theirs.visibleMessages.at(-1)!)).status).toBe(403)
  // The deletion goes by the server's id, so the message must have been taken first.
  await vi.waitFor(() => expect(mine.visibleMessages.at(-1)?.sendState).toBe('sent'))
  expect((await mine.deleteForEveryone(mine.visibleMessages.at(-1)!)).value).toBe(true)
  await vi.waitFor(() => expect(theirs.visibleMessages.at(-1)).toMatchObject({ hidden: true, body: '' }))

  await mine.sendText('Another secret')
  await vi.waitFor(() => expect(bodies(theirs, 1)).toEqual(['Another secret']))
  await vi.waitFor(() => expect(mine.visibleMessages.at(-1)?.sendState).toBe('sent'))
  // The line is down in the moment in which it is deleted.
  await order('sockets/close', {})
  await mine.deleteForEveryone(mine.visibleMessages.at(-1)!)
  // Past the ten seconds of the next resync, which has to bring the deletion that the closed line
  // couldn't tell.
  await clock.move(11_000)
  await vi.waitFor(() => expect(theirs.visibleMessages.at(-1)).toMatchObject({ hidden: true, body: '' }))

  const onDisk = async () => {
    // Gives the history time to write, as the check is on what is stored and not on what is shown.
    await clock.move(500)
    return other.get(ChatHistory).load(group.id, other.session.generation)
  }
  expect((await onDisk()).at(-1)).toMatchObject({ hidden: true, body: '' })
  // A refusal, unlike a 503, means that the group is no longer his: the resync must clear the
  // screen and the stored copy.
  await order('fail', { path: `/api/chat/groups/${group.id}/messages`, method: 'GET', times: 9, status: 403 })
  await theirs.resync()
  expect(theirs.visibleMessages).toEqual([])
  expect(await onDisk()).toEqual([])
})

test('what is deleted before a slow live line stands goes all the same', async () => {
  const { group, app, colleague, order, clock } = await shop()
  const other = await colleague(SALESMAN)
  const { message } = await order('message', { group_id: group.id, from: SALESMAN, body: 'Wrong: 50,000' }).then(
    ({ json }) => json,
  )
  // He begins to read at the oldest that is new to him.
  for (let more = 1; more <= 55; more++) await order('message', { group_id: group.id, from: SALESMAN, body: `${more}` })
  await order('delay', { path: '/chat/ws', ms: 5000 })
  // The message to be deleted is the 56th from the end, beyond the 50 that are shown by default,
  // so more are wanted at once.
  const chat = new ChatGroupController(app, group, { wanted: 60 })
  void chat.start()
  const oldest = () => bodies(chat, 56)[0]
  await vi.waitFor(() => expect(oldest()).toBe('Wrong: 50,000'))
  // Calls the server directly while the line of the first phone is still being set up, so no live
  // news of it can arrive there.
  await hideMessage(other.get(ChatApi), message.id)
  await clock.move(5000)
  await vi.waitFor(() => expect(chat.connected).toBe(true))
  await clock.move(10_000)
  await vi.waitFor(() => expect(oldest()).toBe(''))
})

test('what the live line has changed stays so when an older answer comes after it', async () => {
  const { openGroup, order, clock, group, sent } = await shop()
  const chat = await openGroup()
  const key = 'source_confirmation_question'
  const { id } = (await order('notice', { group_id: group.id, key })).json.message
  const needsInput = () => chat.messageWithId(id)?.metadata.needs_input
  await vi.waitFor(() => expect(needsInput()).toBe(true))
  const path = `/api/chat/groups/${group.id}/messages`
  await order('delay', { path: `${path}?since_seq=0`, ms: 5000 })
  const asked = () => sent.filter((call) => call === `GET ${path}`).length
  const before = asked()
  const refreshed = chat.refreshAfterReturn()
  // Both requests must be under way before the question is answered; only then is the delayed
  // answer older than the live news.
  await vi.waitFor(() => expect(asked()).toBe(before + 2))
  await order('question', { id })
  await vi.waitFor(() => expect(needsInput()).toBe(false))
  // Lets the delayed answer in, which still knows the question as open and mustn't undo the
  // change.
  await clock.move(5000)
  await refreshed
  expect(needsInput()).toBe(false)
})

test('after another sign-in an open group shows and does nothing more', async () => {
  const { openGroup, app, world, order, say, clock, group } = await shop()
  const chat = await openGroup()
  await order('delay', { path: `/api/chat/groups/${group.id}/messages`, ms: 3000 })
  // Is still waiting for its answer when the user changes, so that the answer arrives in a session
  // that it doesn't belong to.
  const late = chat.resync()
  await say('For the manager')
  await signIn({ app, world }, '9000000007')
  const shown = chat.visibleMessages
  // Covers the delay of 3 seconds and two beats of the resync, so neither the late answer nor a
  // timer may change the list.
  await clock.move(20_000)
  await late
  expect(chat.visibleMessages).toEqual(shown)
})

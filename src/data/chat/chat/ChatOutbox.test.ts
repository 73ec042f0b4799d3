/*
 * Sends messages through the outbox while the network, the server, the disk, the sign-in or the
 * window fails, and checks what arrives and what stays on the phone. In most tests `shop` gives an
 * app with a group, `write` or `enqueue` hands messages over, and the clock or a change of network
 * sets off the next try. `bodies` and `stored` then tell what the server has, `waiting` what the
 * phone still holds. `order` makes chosen calls fail; with `cut` the answer gets lost.
 */
import { expect, test, vi } from 'vitest'
import { sha256 } from '#core/ids/sha256.ts'
import { ChatMedia } from '#core/photos/ChatMedia.ts'
import { MANAGER, SALESMAN, signIn } from '#core/testApp.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testDatabases } from '#platform/database/testDatabases.ts'
import { testLocks } from '#platform/locks/testLocks.ts'
import { ChatOutbox } from './ChatOutbox.ts'
import { PrecheckKept } from './PrecheckKept.ts'
import { page, shop } from './testShop.ts'

test('without a network everything waits on the disk, also through a restart; then it goes in order, once', async () => {
  const { connectivity, groupId, write, waiting, open, clock, bodies, sent, app } = await shop()
  connectivity.become('none')
  await write('one')
  await app.get(ChatOutbox).enqueue([
    { groupId, body: 'two', files: [page()] },
    { groupId, body: 'three' },
  ])
  const calls = sent.length
  // Ten minutes are longer than the longest wait between tries that these tests see (300 seconds),
  // so it is the missing network that holds the messages, not a wait.
  await clock.move(600_000)
  expect(sent.length).toBe(calls)

  const restarted = open()
  await restarted.get(ChatOutbox).open()
  // The second message has a file, so it waits as "uploading" where the plain texts are "queued".
  expect(waiting(restarted)).toEqual(['one queued', 'two uploading', 'three queued'])
  connectivity.become('wifi')
  await vi.waitFor(async () => expect(await bodies()).toEqual(['one', 'two', 'three']))
  expect(waiting(restarted)).toEqual([])
})

test('the server did the work and its answer was lost: the repeat is the same message', async () => {
  const { order, write, waiting, clock, bodies, groupId } = await shop()
  await order('fail', { path: `/api/chat/groups/${groupId}/messages`, method: 'POST', cut: true })
  await write('once')
  await vi.waitFor(async () => expect(await bodies()).toEqual(['once']))
  // The server has the message already, but the phone can't know that and keeps its row. Only the
  // repeat after 5 seconds brings the answer that clears it.
  expect(waiting()).toHaveLength(1)
  await clock.move(5000)
  await vi.waitFor(() => expect(waiting()).toEqual([]))
  expect(await bodies()).toEqual(['once'])
})

test('the page dies at each step of sending, and the server ends up with one message that has its files', async () => {
  const steps = [
    // before anything has left, and with the answers of the first file, the second file and the message lost
    { path: 'media', times: 1, cut: false },
    { path: 'media', times: 1, cut: true },
    { path: 'messages', times: 1, cut: false },
    { path: 'messages', times: 1, cut: true },
  ]
  for (const { path, ...step } of steps) {
    const { app, order, open, groupId, stored, clock, waiting, sent } = await shop()
    // `times` and `cut` come from the step. The path has to be taken out of it first, as it is
    // only the last part of the real one.
    await order('fail', { path: `/api/chat/groups/${groupId}/${path}`, method: 'POST', ...step, status: 503 })
    await app.get(ChatOutbox).enqueue({ groupId, body: 'album', files: [page('1.jpg'), page('2.jpg')] })
    await vi.waitFor(() => expect(waiting()).toEqual(['album queued']))
    // Nobody is left in the first page to try again.
    app.get(ChatOutbox).drain = async () => {}
    const restarted = open()
    await restarted.get(ChatOutbox).open()
    await clock.move(10_000)
    await vi.waitFor(() => expect(waiting(restarted)).toEqual([]))
    const messages = await stored()
    expect(messages.map(({ body, attachments }) => [body, attachments.length])).toEqual([['album', 2]])
    const uploads = sent.filter((call) => call.endsWith('/media')).length
    // A failed upload is counted too: one that failed and two that worked make 3. If only the
    // message failed, both files had arrived before the restart and must not go up again, which
    // leaves 2.
    expect(uploads).toBe(path === 'media' ? 3 : 2)
  }
})

test('a message asked for twice by its own id is one, also when it has long gone', async () => {
  const { app, groupId, open, bodies, sent } = await shop()
  const message = { groupId, body: 'from the tray', clientMsgId: crypto.randomUUID() }
  await app.get(ChatOutbox).enqueue([message, message])
  await vi.waitFor(async () => expect(await bodies()).toEqual(['from the tray']))
  const calls = sent.length
  const restarted = open().get(ChatOutbox)
  // The empty result says that nothing was taken in. The id must have outlived the restart on the
  // phone, since not even `drain` makes a call afterwards.
  expect(await restarted.enqueue(message)).toEqual([])
  await restarted.drain()
  expect(sent.length).toBe(calls)
})

test('a refusal stays with its words until the user retries or discards it, and holds up nobody', async () => {
  const { order, write, waiting, bodies, groupId, app } = await shop()
  // Two refusals are used up by the first two messages, so the third goes through, and so does the
  // later retry of the second.
  const refused = { path: `/api/chat/groups/${groupId}/messages`, method: 'POST', times: 2, status: 403 }
  await order('fail', { ...refused, body: { error: { code: 'x', message_hi: 'समूह बंद है' } } })
  const [first] = await write('first')
  const [second] = await write('second')
  await write('third')
  await vi.waitFor(async () => expect(await bodies()).toEqual(['third']))
  const outbox = app.get(ChatOutbox)
  expect(outbox.waiting(groupId).map(({ lastError }) => lastError)).toEqual(['समूह बंद है', 'समूह बंद है'])
  await outbox.discard(first!)
  await outbox.retry(second!)
  expect(waiting()).toEqual([])
  // A retried message doesn't get its old place back: "second" arrives after "third".
  expect(await bodies()).toEqual(['third', 'second'])
})

test.each([
  ['one server error', [{ status: 503 }]],
  ['four of them', [{ status: 503, times: 4 }]],
  ['a lost answer', [{ cut: true }]],
  ['an old token, which a bad line doesn’t renew', [{ status: 401 }, { path: '/api/auth/refresh', cut: true }]],
])('texts keep the order of writing through %s', async (_, faults) => {
  const { order, write, clock, bodies, groupId } = await shop()
  for (const fault of faults) {
    // The fault is spread last, so that one with a path of its own, like that of the refresh,
    // replaces the path of the messages.
    await order('fail', { path: `/api/chat/groups/${groupId}/messages`, method: 'POST', ...fault })
  }
  const texts = ['one', 'two', 'three', 'four', 'five']
  for (const text of texts) {
    await write(text)
    // One second is less than the first wait of 5, so later texts are written while "one" still
    // waits for its next try. That is when they could overtake it.
    await clock.move(1000)
  }
  // Four server errors are the longest case: the tries come at about 0, 5, 10, 25 and 85 seconds,
  // and only the fifth succeeds. The 5 seconds of writing and these 90 cover it.
  await clock.move(90_000)
  await vi.waitFor(async () => expect(await bodies()).toEqual(texts))
})

test.each([
  ['the app stays open', 60_000, 8],
  ['it is opened for moments only', 20_000, 60],
])('a message at which the server always fails lets the others pass in the end: %s', async (_, ms, times) => {
  const { app, platform, write, clock, bodies, waiting, connectivity } = await shop()
  const fetch: typeof platform.fetch = async (request, onSent) => {
    // A request's body can be read only once, so the text is taken from a clone and the request
    // itself can still be sent.
    const isPoison = request.method === 'POST' && (await request.clone().text()).includes('poison')
    return isPoison ? new Response('{}', { status: 500 }) : platform.fetch(request, onSent)
  }
  Object.assign(app.platform, { fetch })
  for (const text of ['poison', 'one', 'two', 'three']) await write(text)
  await clock.move(60_000)
  // After one minute the message that fails still holds back the three behind it; the order is
  // given up only later.
  expect(await bodies()).toEqual([])
  for (let time = 0; time < times; time++) {
    await clock.move(ms)
    // In the second case the network changes every 20 seconds, 60 times, so the tries are also set
    // off from outside and not by their waits alone.
    if (ms < 60_000) connectivity.become(time % 2 ? 'wifi' : 'mobile')
  }
  await vi.waitFor(async () => expect(await bodies()).toEqual(['one', 'two', 'three']))
  // Letting the others pass doesn't give the message up: it is still "queued", not "failed".
  await vi.waitFor(() => expect(waiting()).toEqual(['poison queued']))
})

test('tries that fail come later and later', async () => {
  const { order, write, clock, sent, groupId } = await shop()
  const path = `/api/chat/groups/${groupId}/messages`
  await order('fail', { path, method: 'POST', times: 99, status: 503 })
  await write('patient')
  const tries = () => sent.filter((call) => call === `POST ${path}`).length
  await vi.waitFor(() => expect(tries()).toBe(1))
  const after: number[] = []
  for (let second = 0; second < 400; second += 5) {
    // Looks every 5 seconds and notes the time at which a new try has shown up. The waits between
    // the noted times are 5, 5, 15, 60 and 300 seconds.
    if (tries() > after.length) after.push(second)
    await clock.move(5000)
  }
  expect(after).toEqual([0, 5, 10, 25, 85, 385])
})

test('a network that leads nowhere costs no message its tries or its place', async () => {
  const { app, order, connectivity, write, clock, bodies, groupId } = await shop()
  connectivity.reachable = async () => false
  await order('fail', { path: `/api/chat/groups/${groupId}/messages`, method: 'POST', times: 20, cut: true })
  for (const text of ['one', 'two', 'three']) await write(text)
  await clock.move(60_000)
  const rows = app.get(ChatOutbox).waiting(groupId)
  // With ordinary failures a minute would have used up four tries, at 0, 5, 10 and 25 seconds.
  // Here `attempts` stays at 0, as the line is to blame and not the message.
  expect(rows.map(({ body, state, attempts }) => [body, state, attempts])).toEqual([
    ['one', 'queued', 0],
    ['two', 'queued', 0],
    ['three', 'queued', 0],
  ])
  await clock.move(60_000)
  await vi.waitFor(async () => expect(await bodies()).toEqual(['one', 'two', 'three']))
})

test('nobody sees or sends what another user has left', async () => {
  const { app, world, connectivity, write, waiting, bodies, clock } = await shop(SALESMAN)
  connectivity.become('none')
  await write('mine')
  const hasOwn = () => app.get(ChatOutbox).hasOwn()
  expect(hasOwn()).toBe(true)
  // The network is back before the sign-out, so from here on it is the change of user that keeps
  // the message on the phone.
  connectivity.kind = 'wifi'
  await app.session.clearSession()
  await clock.move(60_000)
  await signIn({ app, world }, '9000000007')
  await clock.move(60_000)
  expect([waiting(), hasOwn()]).toEqual([[], false])
  expect(await bodies()).toEqual([])
  await signIn({ app, world }, SALESMAN)
  // The message was kept for its owner all the while, and goes out once he signs in again.
  await vi.waitFor(async () => expect(await bodies()).toEqual(['mine']))
})

test('the sign-in runs out while ten messages wait: one refresh, and none of them fails', async () => {
  const { app, groupId, connectivity, write, bodies, order, sent } = await shop()
  connectivity.become('none')
  const texts = Array.from({ length: 10 }, (_, index) => `text ${index}`)
  for (const text of texts) await write(text)
  await order('tokens/expire', { phone: MANAGER })
  // The first refresh meets a line that is still bad.
  await order('fail', { path: '/api/auth/refresh', status: 503 })
  connectivity.become('wifi')
  await vi.waitFor(() => expect(app.get(ChatOutbox).waiting(groupId)[0]?.attempts).toBe(1))
  // The clock isn't moved in this test; the change of network is what sets off the next try.
  connectivity.become('mobile')
  await vi.waitFor(async () => expect(await bodies()).toEqual(texts))
  // One refresh that failed and one that worked, which then serves all ten messages.
  expect(sent.filter((call) => call === 'POST /api/auth/refresh')).toHaveLength(2)
})

test('on a full phone nothing is taken as written, and nothing of it is left', async () => {
  const { app, files, groupId, waiting, bodies } = await shop()
  await files.write('tray/page.jpg', 'a page')
  files.full = true
  const messages = [
    { groupId, body: 'text', files: ['tray/page.jpg'] },
    { groupId, files: [page()] },
  ]
  await expect(app.get(ChatOutbox).enqueue(messages)).rejects.toThrow('No room')
  files.full = false
  expect(waiting()).toEqual([])
  expect(await bodies()).toEqual([])
  // The file that was there before the call stays with the caller when `enqueue` fails; only the
  // outbox's own copies must be gone.
  expect((await files.list()).map(({ path }) => path)).toEqual(['tray/page.jpg'])
})

test('a second window keeps its messages in a box, and whoever holds the database takes over what it leaves', async () => {
  const firstGone = Promise.withResolvers<void>()
  const connectivity = testConnectivity()
  const first = await shop(MANAGER, { connectivity })
  connectivity.become('none')
  await first.write('from the first')
  // By default a new window shares the locks of the first, and its database depends on
  // `firstGone`, so until that resolves it has only the box for its messages.
  const windowOf = (locks = first.platform.locks, database = testDatabases(firstGone.promise)) => {
    const app = first.open()
    Object.assign(app.platform, { locks, database })
    return app
  }
  const second = windowOf()
  await first.write('from the second', second)
  expect(first.waiting(second)).toEqual(['from the second queued'])

  // It dies, its locks with it, and another window finds what it wrote.
  const third = windowOf(testLocks(), testDatabases())
  await third.get(ChatOutbox).open()
  expect(first.waiting(third)).toEqual(['from the second queued'])
  // The third window has moved the message into its own database, so the box must be empty, or the
  // message would be there twice.
  expect(await first.platform.boxes.open('chat_outbox').keys()).toEqual([])

  await first.write('also from the second', second)
  firstGone.resolve()
  await vi.waitFor(async () => expect(await first.platform.boxes.open('chat_outbox').keys()).toEqual([]))
})

test('a page too large for the group goes again, smaller; a file is let go when it has arrived', async () => {
  const { app, files, groups } = await shop()
  const groupId = groups.find(({ operationalProfile }) => operationalProfile === 'cash')!.id
  const outbox = app.get(ChatOutbox)
  const photos = app.get(ChatMedia)
  photos.forPaper = async (photo) => photo
  photos.within = async (photo, bytes) => photo.slice(0, bytes)
  const arrived = vi.fn()
  outbox.onSent(arrived)
  const png = new Uint8Array(400 * 1024)
  png.set([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  await outbox.enqueue({ groupId, files: [new File([png], 'slip.png')], kaagaz: true })
  await vi.waitFor(() => expect(arrived).toHaveBeenCalledOnce())
  const [message] = arrived.mock.calls[0]!
  // 400 KB went in and 300 KB arrived, so the photo was cut once to the group's limit. The name
  // now ends in .jpg, while the type still follows the bytes, which nobody has converted.
  expect(message.attachments[0]).toMatchObject({ name: 'slip.jpg', mime: 'image/png', size: 300 * 1024 })
  expect(message.metadata).toEqual({})
  await vi.waitFor(async () => expect(await files.list()).toEqual([]))
})

test('without a network photos shrink to what will go out, but for those that the server knows', async () => {
  const { app, groupId, files, clock, connectivity, stored } = await shop()
  const photos = app.get(ChatMedia)
  photos.forPaper = async (photo) => photo.slice(0, 900_000)
  connectivity.become('none')
  const photo = (name: string, first: number) => {
    const bytes = new Uint8Array(2_500_000)
    // One differing byte gives the two photos different hashes, so that only the first is found
    // among the known ones.
    bytes[0] = first
    return new File([bytes], name)
  }
  app.get(PrecheckKept).keep(await sha256(photo('known.jpg', 1)))
  await app.get(ChatOutbox).enqueue([
    { groupId, files: [photo('known.jpg', 1)], kaagaz: true },
    { groupId, files: [photo('picked.jpg', 2)], kaagaz: true },
  ])
  const sizes = async () => {
    // The photos shrink some time after `enqueue`, so each look at the files also moves the clock
    // on.
    await clock.move(5000)
    return (await files.list()).map(({ path, size }) => [path.split('/').at(-1), size]).sort()
  }
  await vi.waitFor(async () =>
    expect(await sizes()).toEqual([
      ['known.jpg', 2_500_000],
      ['picked.jpg', 900_000],
    ]),
  )
  connectivity.become('wifi')
  await vi.waitFor(async () => expect(await stored()).toHaveLength(2))
})

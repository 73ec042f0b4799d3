/*
 * Puts the chat's outbox through faults: a full or slow disk, a database out of reach, pages that
 * die, photos that never get ready and answers that say nothing. `shop` gives an app with a test
 * server, whose faults `order` arranges, and a line and a clock that the test moves itself. `open`
 * starts a further app on what the first has left, which stands for a restart or a second window.
 * Most checks compare what still waits on the phone with what the server has stored.
 */
import { when } from 'mobx'
import { expect, test, vi } from 'vitest'
import { ChatMedia as ServerFiles } from '#backend/chat/ChatMedia.ts'
import { ChatMedia } from '#core/photos/ChatMedia.ts'
import { PhotoDiskCache } from '#core/photos/PhotoDiskCache.ts'
import { MANAGER } from '#core/testApp.ts'
import { testDatabases } from '#platform/database/testDatabases.ts'
import { testFiles } from '#platform/files/testFiles.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testLocks } from '#platform/locks/testLocks.ts'
import { ChatOutbox } from './ChatOutbox.ts'
import { OutboxFiles } from './OutboxFiles.ts'
import { page, shop } from './testShop.ts'

/**
 * Never settles. Given to `testDatabases`, it keeps the database out of reach for the whole test.
 */
const never = new Promise<void>(() => {})

test('a phone too full to write anything loses neither what waits nor its photos', async () => {
  const database = testDatabases()
  const files = testFiles(() => 0)
  const { app, groupId, connectivity, open, waiting, clock, stored } = await shop(MANAGER, { database, files })
  connectivity.become('none')
  await app.get(ChatOutbox).enqueue({ groupId, body: 'page', files: [page()] })
  // The message was noted before this, so the next app can read it but write nothing.
  database.full = true
  const full = open()
  await full.get(ChatOutbox).open()
  await clock.move(1000)
  expect(waiting(full)).toEqual(['page uploading'])
  expect(await files.list()).toHaveLength(1)

  // It arrives, and the phone can't remember that.
  connectivity.become('wifi')
  await vi.waitFor(() => expect(waiting(full)).toEqual([]))
  database.full = false
  // The departure could not be noted, so this start may find a message that the server already
  // has.
  const restarted = open()
  await restarted.get(ChatOutbox).open()
  await vi.waitFor(() => expect(waiting(restarted)).toEqual([]))
  // One message with one photo: sending again has not made a second.
  expect((await stored()).map(({ attachments }) => attachments.length)).toEqual([1])
  // The photo's file may go only once nothing needs it any more, here after the restart with room
  // on the disk.
  await vi.waitFor(async () => expect(await files.list()).toEqual([]))
})

test('what the full phone could not note is noted when it has room again', async () => {
  const database = testDatabases()
  const { app, files, groupId, connectivity, waiting, clock } = await shop(MANAGER, { database })
  connectivity.become('none')
  await app.get(ChatOutbox).enqueue({ groupId, files: [page()] })
  database.full = true
  connectivity.become('wifi')
  await vi.waitFor(() => expect(waiting()).toEqual([]))
  database.full = false
  // Nobody writes or restarts here: the passing of time alone must bring the note that failed, and
  // with it the end of the photo's file.
  await clock.move(30_000)
  await vi.waitFor(async () => expect(await files.list()).toEqual([]))
})

test('a text that the disk has taken without being able to say so goes out once, also after a restart', async () => {
  const database = testDatabases()
  const { app, connectivity, open, waiting, write, bodies } = await shop(MANAGER, { database })
  await app.get(ChatOutbox).open()
  // Opens the app's own database once more to get hold of its `batch`; version 0 and the empty
  // lists ask for no change.
  const file = await database.open('brevanto_chat.db', { version: 0, create: [], upgrade: () => [] })
  const { batch } = file
  file.batch = async (statements) => {
    // Put back first, so that only this one write breaks. The statements are carried out before
    // the error, which leaves the text on the disk while the app hears of a failure.
    file.batch = batch
    await batch(statements)
    throw new Error('The worker has broken')
  }
  connectivity.become('none')
  await write('once')
  const restarted = open()
  await restarted.get(ChatOutbox).open()
  expect(waiting(restarted)).toEqual(['once queued'])
  connectivity.become('wifi')
  await vi.waitFor(() => expect(waiting(restarted)).toEqual([]))
  // Counted rather than looked up, since a text kept in two places could go out twice.
  expect((await bodies()).filter((body) => body === 'once')).toHaveLength(1)
})

test('texts that leave while the disk is slow are noted together, and a restart knows them all', async () => {
  const database = testDatabases()
  const { app, connectivity, open, waiting, write, bodies } = await shop(MANAGER, { database })
  connectivity.become('none')
  const texts = ['one', 'two', 'three', 'four', 'five']
  for (const text of texts) await write(text)
  // Holds each write to the database until the test lets it go.
  const disk = Promise.withResolvers<void>()
  const file = await database.open('brevanto_chat.db', { version: 0, create: [], upgrade: () => [] })
  const { batch } = file
  const writes = vi.fn(async (statements: Parameters<typeof batch>[0]) => {
    await disk.promise
    await batch(statements)
  })
  file.batch = writes
  connectivity.become('wifi')
  await vi.waitFor(() => expect(waiting()).toEqual([]))
  disk.resolve()
  // The first departure starts a write of its own; the other four gather while it is held and go
  // in one batch, so 1 + 4 make the five texts.
  await vi.waitFor(() => expect(writes.mock.calls.map(([statements]) => statements.length)).toEqual([1, 4]))
  // The restart must not read the database before both writes have ended.
  await Promise.all(writes.mock.results.map(({ value }) => value))
  const restarted = open()
  await restarted.get(ChatOutbox).open()
  expect([waiting(restarted), await bodies()]).toEqual([[], texts])
  expect(app.get(ChatOutbox).hasOwn()).toBe(false)
})

test('the photo of a message that has gone goes with the next start, when the page died between', async () => {
  const { app, files, groupId, open, waiting } = await shop()
  // Stands for a page that dies after the message has gone and before its photo is deleted: the
  // deletion begins and never ends.
  app.get(OutboxFiles).release = () => new Promise(() => {})
  await app.get(ChatOutbox).enqueue({ groupId, files: [page()] })
  await vi.waitFor(() => expect(waiting()).toEqual([]))
  expect(await files.list()).toHaveLength(1)
  // No message refers to the file now, so opening the outbox has to clear it away.
  await open().get(ChatOutbox).open()
  await vi.waitFor(async () => expect(await files.list()).toEqual([]))
})

test('photos that were only looked at make room for what is written', async () => {
  const database = testDatabases()
  const { app, write, bodies } = await shop(MANAGER, { database })
  await app.get(ChatOutbox).open()
  database.full = true
  // The disk has room again only when the cache of viewed photos is emptied, so the test shows
  // what that step is for.
  vi.spyOn(app.get(PhotoDiskCache), 'empty').mockImplementation(async () => {
    database.full = false
  })
  await write('taken')
  await vi.waitFor(async () => expect(await bodies()).toEqual(['taken']))
})

test.each([
  ['media', {}],
  ['messages', { message: {} }],
])('an answer that names nothing proves nothing: %s', async (path, body) => {
  const { app, groupId, order, stored, clock } = await shop()
  // Status 200 alone isn't success: `uploadMedia` wants a media id and `sendMessage` a message id.
  // Without them the outbox has to try again, and the server must end up with one message all the
  // same.
  await order('fail', { path: `/api/chat/groups/${groupId}/${path}`, method: 'POST', status: 200, body })
  await app.get(ChatOutbox).enqueue({ groupId, files: [page()] })
  await clock.move(10_000)
  await vi.waitFor(async () => expect((await stored()).map(({ attachments }) => attachments.length)).toEqual([1]))
})

test('without its database the phone finds what an earlier page has left, also behind an entry that can’t be read', async () => {
  const { write, waiting, open, connectivity, platform } = await shop(MANAGER, { database: testDatabases(never) })
  connectivity.become('none')
  await write('left')
  // A lone brace is no complete JSON. Reading must go on past it to the entry that is whole.
  await platform.boxes.open('chat_outbox').put('0/broken', '{')
  const restarted = open()
  // Fresh locks stand for a first page that is gone and holds none any more.
  Object.assign(restarted.platform, { locks: testLocks(), database: testDatabases(never) })
  await restarted.get(ChatOutbox).open()
  expect(waiting(restarted)).toEqual(['left queued'])
})

test('what a closed window has left is seen and sent also when the phone is too full to move it', async () => {
  const database = testDatabases()
  const { app, write, waiting, open, connectivity, bodies, platform } = await shop(MANAGER, { database })
  connectivity.become('none')
  await app.get(ChatOutbox).open()
  const second = open()
  // Without a database this window keeps its messages in the `chat_outbox` box, from which the
  // next start must fetch them.
  Object.assign(second.platform, { database: testDatabases(never) })
  await write('left', second)
  const [unwanted] = await write('unwanted', second)
  // Keeps the second window from sending its messages itself when the line comes back.
  second.get(ChatOutbox).drain = async () => {}
  // From here the entries can't be moved into the database and have to be sent from where they
  // lie.
  database.full = true
  const restarted = open()
  Object.assign(restarted.platform, { locks: testLocks() })
  await restarted.get(ChatOutbox).open()
  expect(waiting(restarted)).toEqual(['left queued', 'unwanted queued'])
  // Not awaited: the line comes back while the discarding may still be under way, and yet only the
  // other text may arrive.
  void restarted.get(ChatOutbox).discard(unwanted!)
  connectivity.become('wifi')
  await vi.waitFor(async () => expect(await bodies()).toEqual(['left']))
  // Both entries must be gone from the box, the sent and the discarded one, or a later start would
  // find them again.
  expect(await platform.boxes.open('chat_outbox').keys()).toEqual([])
})

test('a photo given twice is one message in a second window too', async () => {
  const { app, files, groupId, stored, waiting } = await shop(MANAGER, { database: testDatabases(never) })
  await files.write('tray/page.jpg', 'a page')
  const message = { groupId, files: ['tray/page.jpg'], clientMsgId: crypto.randomUUID() }
  await app.get(ChatOutbox).enqueue(message)
  // The file in the tray is used up by now, so the second call names a photo that no longer
  // exists.
  await vi.waitFor(async () => expect(await files.list()).toEqual([]))
  // The repeated `clientMsgId` is recognised, and the empty list says that nothing new was taken.
  expect(await app.get(ChatOutbox).enqueue(message)).toEqual([])
  expect([waiting(), await stored()]).toEqual([[], [expect.anything()]])
})

test('what is discarded while the window takes over the database doesn’t come back', async () => {
  // Unlike `never`, this is resolved midway: the window begins without the database and gets it
  // later.
  const firstGone = Promise.withResolvers<void>()
  const database = testDatabases(firstGone.promise)
  const { app, write, waiting, connectivity, clock } = await shop(MANAGER, { database })
  connectivity.become('none')
  const [id] = await write('unwanted')
  const opened = await database.open('brevanto_chat.db', { version: 3, create: [], upgrade: () => [] })
  firstGone.resolve()
  // Discarding comes right after the switch, when the entry may exist both in the old place and in
  // the database.
  await when(() => opened.kept === 'file')
  await app.get(ChatOutbox).discard(id!)
  // Leaves a minute for late writes that could bring the entry back.
  await clock.move(60_000)
  expect(waiting()).toEqual([])
})

test('a text stays behind the photo that was sent before it, however long that takes to write', async () => {
  const { app, groupId, write, files, connectivity, waiting } = await shop()
  connectivity.become('none')
  const { write: toDisk } = files
  // Slows the photo's file by 10 ms, while the text needs no file and would be ready first. The
  // order has to come from the calls, not from which one finishes.
  files.write = async (...file) => {
    await new Promise((done) => setTimeout(done, 10))
    return toDisk(...file)
  }
  await Promise.all([app.get(ChatOutbox).enqueue({ groupId, body: 'photo', files: [page()] }), write('text')])
  expect(waiting()).toEqual(['photo uploading', 'text queued'])
})

test('a clock that is put back holds up nothing', async () => {
  const { app, order, write, clock, bodies, groupId } = await shop()
  await order('fail', { path: `/api/chat/groups/${groupId}/messages`, method: 'POST', status: 503 })
  await write('late')
  await vi.waitFor(() => expect(app.get(ChatOutbox).waiting(groupId)[0]?.attempts).toBe(1))
  const { now } = clock
  // Puts the clock back by 86,400,000 ms, one day. A next try fixed to a time of day would now lie
  // a day ahead, yet the five seconds below must be enough.
  clock.now = () => new Date(now().getTime() - 86_400_000)
  await clock.move(5000)
  await vi.waitFor(async () => expect(await bodies()).toEqual(['late']))
})

test('a photo too large for the line lets others pass', async () => {
  const { app, groupId, order, connectivity, clock, bodies, write, waiting } = await shop()
  // A line that is slow to send is slow to answer too.
  connectivity.reachable = async () => false
  // An hour is longer than the 360 seconds that `uploadSeconds` grants at most, so no upload gets
  // its answer in time.
  await order('delay', { path: `/api/chat/groups/${groupId}/media`, times: 99, ms: 3_600_000 })
  await app.get(ChatOutbox).enqueue({ groupId, body: 'photo', files: [page()] })
  await write('text')
  await clock.move(120_000)
  expect(await bodies()).toEqual(['text'])
  // The photo is neither sent nor dropped; only its state is left open here.
  expect(waiting()).toEqual([expect.stringContaining('photo')])
})

test('a photo whose upload the server has forgotten arrives with a retry', async () => {
  const { app, world, groupId, connectivity, order, stored } = await shop()
  const outbox = app.get(ChatOutbox)
  // The upload succeeds and the message after it fails, which leaves an entry that already has a
  // media id.
  await order('fail', { path: `/api/chat/groups/${groupId}/messages`, method: 'POST', status: 503 })
  const [id] = await outbox.enqueue({ groupId, files: [page()] })
  await vi.waitFor(() => expect(outbox.waiting(groupId)[0]?.attempts).toBe(1))
  // That id now points to nothing on the server.
  world.get(ServerFiles).forget(outbox.waiting(groupId)[0]!.mediaIds[0]!)
  connectivity.become('mobile')
  await vi.waitFor(() => expect(outbox.waiting(groupId)[0]?.lastError).toBe('No such file'))
  // Repeating the message with the old id would fail again; the photo arrives only if its bytes
  // are uploaded anew.
  await outbox.retry(id!)
  expect((await stored()).map(({ attachments }) => attachments.length)).toEqual([1])
})

test('a photo on which the page dies, or which never gets ready, ends neither the app nor the queue', async () => {
  const { app, groupId, connectivity, open, write, bodies, clock, waiting } = await shop()
  connectivity.become('none')
  await app.get(ChatOutbox).enqueue({ groupId, body: 'photo', files: [page()] })
  await write('text')
  // Counts how often a photo is begun, and never finishes one.
  const tries = vi.fn(() => new Promise<never>(() => {}))
  const start = () => {
    const restarted = open()
    // Replaced before the outbox is opened, since opening may begin with the photo at once.
    restarted.get(ChatMedia).forChat = tries
    return restarted
  }
  app.get(ChatMedia).forChat = tries
  connectivity.become('wifi')
  await vi.waitFor(() => expect(tries).toHaveBeenCalledTimes(1))
  void start().get(ChatOutbox).open()
  await vi.waitFor(() => expect(tries).toHaveBeenCalledTimes(2))
  const third = start()
  await third.get(ChatOutbox).open()
  await vi.waitFor(async () => expect(await bodies()).toEqual(['photo', 'text']))
  // Still two: after two starts that ended during the work, the third sends the photo without
  // trying it again, and the text behind it gets through.
  expect(tries).toHaveBeenCalledTimes(2)

  // A new photo has no failed starts behind it. Here the time limit has to end the waiting, within
  // the two minutes of the clock.
  await third.get(ChatOutbox).enqueue({ groupId, body: 'another', files: [page()] })
  await clock.move(120_000)
  await vi.waitFor(() => expect(waiting(third)).toEqual([]))
})

test('a photo isn’t given up because its user has closed the app twice while it was made smaller', async () => {
  const lifecycle = testLifecycle()
  const { app, groupId, open } = await shop(MANAGER, { lifecycle })
  const tries = vi.fn(() => new Promise<never>(() => {}))
  app.get(ChatMedia).forChat = tries
  await app.get(ChatOutbox).enqueue({ groupId, files: [page()] })
  // The third round matters: in the test above, two broken starts were enough to skip the work.
  // Here it must begin again each time.
  for (const starts of [1, 2, 3]) {
    await vi.waitFor(() => expect(tries).toHaveBeenCalledTimes(starts))
    // Being hidden first marks the end as the user's doing, so this start must not count against
    // the photo.
    lifecycle.become('hidden')
    lifecycle.state = 'front'
    const restarted = open()
    restarted.get(ChatMedia).forChat = tries
    void restarted.get(ChatOutbox).open()
  }
})

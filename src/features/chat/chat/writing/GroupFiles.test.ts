/*
 * Checks the way of files into a group: which sources a user gets, how a send becomes messages in
 * the outbox, and what becomes of photos left in a tray or preview. A tray or preview is a page on
 * the shared `pageStack`, so the tests start an action without awaiting it, wait for its page,
 * close that with an answer, and only then await the action. The phone is offline, so what was
 * sent can be read from the outbox.
 */
import { expect, test, vi } from 'vitest'
import type { App } from '#core/App.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { type KeptPage, KeptTrays } from '#data/papers/precheck/KeptTrays.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { TrayInput } from '#features/papers/tray/screens.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snacks } from '#kit/stack/snack.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { GroupState } from '../GroupState.ts'

/** A group of somebody whose phone then loses the network, with files that lie on it. */
async function groupOf(phone: string) {
  const connectivity = testConnectivity()
  const tools = testApp({ connectivity })
  const { app } = tools
  await signIn(tools, phone)
  await app.get(AuthProvider).restoreSession()
  const group = await salesGroup(app)
  const state = new GroupState(app, { group, hisaabWala: true })
  // The capital ending checks that a PDF is known by either spelling.
  const paths = ['picked/1/bill.PDF', 'picked/2/a.jpg', 'picked/3/b.jpg']
  for (const path of paths) await app.platform.files.write(path, 'content')
  connectivity.become('none')
  const waiting = () =>
    app
      .get(ChatOutbox)
      .waiting(group.id)
      .map(({ body, localPaths, metadata }) => [localPaths[0], body, metadata.album_index, metadata.album_count])
  return { ...tools, state, paths, waiting }
}

test('a salesman’s PDF stays behind; the photos beside it go as one album, with the words', async () => {
  const { state, paths, waiting } = await groupOf('9000000006')
  expect(state.files.sources).toEqual(['camera', 'gallery'])
  // The answer names the paths that went, here without the PDF.
  expect(await state.files.send(paths, { caption: ' Today ' })).toEqual(paths.slice(1))
  // The trimmed caption goes with the first photo alone. The PDF doesn't count for the album, so
  // the two photos are 0 and 1 of 2.
  expect(waiting()).toEqual([
    ['picked/2/a.jpg', 'Today', 0, 2],
    ['picked/3/b.jpg', '', 1, 2],
  ])
})

test('a manager’s PDF goes; one file is no album, and on a full phone nothing goes', async () => {
  const { app, state, paths, waiting } = await groupOf('9000000003')
  expect(state.files.sources).toEqual(['camera', 'gallery', 'file'])
  vi.spyOn(app.get(ChatOutbox), 'enqueue').mockRejectedValueOnce(new Error('No room'))
  // Only the first call is refused, yet none of the three files may be left waiting.
  await expect(state.files.send(paths, { caption: '' })).rejects.toThrow('No room')
  expect(waiting()).toEqual([])
  const idOf = () => '11111111-1111-4111-8111-111111111111'
  // Runs twice with the same id for the message, and the outbox holds it once. A single file has
  // no album index or count.
  for (const _ of 'ab') await state.files.send(paths.slice(0, 1), { caption: 'Bill', idOf })
  expect(waiting()).toEqual([['picked/1/bill.PDF', 'Bill', undefined, undefined]])
})

test('what the full phone can’t take from the tray lies in it again, and the user hears why', async () => {
  const { app, state, waiting, paths } = await groupOf('9000000003')
  const path = paths[1]!
  const pages = [{ path, caption: 'Today', extra: {}, clientMsgId: crypto.randomUUID() }]
  vi.spyOn(app.get(ChatOutbox), 'enqueue').mockRejectedValueOnce(new Error('No room'))
  // Ends only when the tray is done with, so it is awaited at the very end.
  const attached = state.files.attach('camera')
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(1))
  // What is passed along is the tray's answer: these pages are to be sent.
  pageStack.close(pageStack.open[0]!, pages)
  // The refused page comes back in a new tray, with its path and caption.
  await vi.waitFor(() => expect(pageStack.top?.input).toMatchObject({ initialPaths: [path], initialCaption: 'Today' }))
  expect(snacks.shown?.tone).toBe('error')
  // Enough room for the message, and none to note that the tray is done with it.
  vi.spyOn(app.get(KeptTrays), 'sent').mockRejectedValueOnce(new Error('No room'))
  pageStack.close(pageStack.open[0]!, pages)
  await attached
  // The message was taken before the note failed. It waits once, and the failure doesn't reach
  // whoever called `attach`.
  expect(waiting()).toEqual([[path, 'Today', undefined, undefined]])
})

test('who can’t choose a photo hears whether the network or the photo is at fault', async () => {
  const { app, state } = await groupOf('9000000003')
  const choose = vi.spyOn(app.platform.camera, 'chooseFiles')
  // This is how a browser reports that a part of the app couldn't be loaded, so the user hears
  // about the network.
  choose.mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module'))
  await state.files.attach('gallery')
  expect(testHand.read()).toContain('No internet connection')
  // An ordinary error points to the photo instead. In both cases `attach` itself doesn't reject.
  choose.mockRejectedValueOnce(new Error('The photo is gone'))
  await state.files.attach('gallery')
  expect(testHand.read()).toContain('could not be opened')
})

test('photos in a preview wait in their group when he is led elsewhere, and are gone when he gives them up', async () => {
  const { state, paths } = await groupOf('9000000003')
  const seen = () => vi.waitFor(() => expect(pageStack.top?.input).toMatchObject({ paths, initialCaption: 'Today' }))
  const previewed = state.files.preview(paths, { caption: 'Today' })
  await seen()
  // Closed without an answer, as when a notification leads elsewhere: the photos stay with the
  // group.
  pageStack.closeAll()
  await previewed
  const broughtBack = state.files.bringBack()
  await seen()
  // An answer with no paths means that he gave them up, so the next `bringBack` opens nothing.
  pageStack.close(pageStack.open[0]!, { paths: [], caption: '' })
  await broughtBack
  await state.files.bringBack()
  expect(pageStack.open).toEqual([])
})

/** The tray that opens, and closes again as it is. */
async function trayOf(opening: Promise<void>) {
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(1))
  // Read before closing, since the page is then no longer on top.
  const { initialPaths, replyToId } = pageStack.top!.input as TrayInput
  pageStack.close(pageStack.open[0]!)
  await opening
  return [initialPaths, replyToId]
}

/**
 * Leaves a page in the group's tray as an earlier visit would, without opening any page on the
 * screen.
 */
const leaveTray = async (app: App, state: GroupState, page: KeptPage) => {
  const tray = app.get(KeptTrays).open(state.group.id)
  await tray.write([page])
  tray.end()
}

test('a tray that was put aside waits for the camera; one that the line has held up opens by itself', async () => {
  const { app, state, paths } = await groupOf('9000000003')
  await leaveTray(app, state, { path: paths[1]!, isPutAside: true })
  // `isPutAside` keeps the tray from opening by itself; the page is still in it, as the camera
  // shows below.
  await state.files.bringBack()
  expect(pageStack.open).toEqual([])
  await leaveTray(app, state, { path: paths[2]! })
  expect(await trayOf(state.files.bringBack())).toEqual([[paths[2]], undefined])
  // The camera gathers both pages, the one put aside and the one that had opened by itself. Their
  // order doesn't matter here.
  const [all] = await trayOf(state.files.attach('camera'))
  expect(all).toEqual(expect.arrayContaining(paths.slice(1)))
})

test('the camera goes on with what was left in the tray, and mixes no photos that answer different messages', async () => {
  const { app, state, paths } = await groupOf('9000000003')
  await leaveTray(app, state, { path: paths[1]!, caption: 'Today' })
  await leaveTray(app, state, { path: paths[2]!, caption: 'Today', replyToId: 'question' })
  const { files } = state
  // Only the page that answers the same message joins in; the other one stays where it is.
  expect(await trayOf(files.attach('camera', { replyToId: 'question' }))).toEqual([[paths[2]], 'question'])
  // No page answers this message, so the tray starts empty.
  expect(await trayOf(files.attach('camera', { replyToId: 'another' }))).toEqual([[], 'another'])
  // With the answering page sent, a camera without a target goes on with the page that answers
  // nothing.
  await app.get(KeptTrays).sent([paths[2]!])
  expect(await trayOf(files.attach('camera'))).toEqual([[paths[1]], undefined])
})

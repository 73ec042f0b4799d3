/*
 * Puts shares in at one end and takes them out at the other: a form post goes to
 * `ShareInbox.answer`, and a fresh `App` fetches the result through `ShareInService`. The two meet
 * in the boxes and files of one test platform, so what a test sees has been stored and read again.
 * `phoneThatShares` builds that phone anew for a test, with its clock and its owner. The tests
 * then follow a share through being taken, released, settled, dropped, replaced, refused for lack
 * of room, and outdated.
 */
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { ShareInService } from '#data/chat/share-in/ShareInService.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testFiles } from '#platform/files/testFiles.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { ShareInbox } from './ShareInbox.ts'

const HOUR = 3_600_000

/** A phone on which another app shares something; `open()` is one more window of this one. */
function phoneThatShares() {
  // The inbox compares a request's origin with the global `location`, so both must name the same
  // one.
  vi.stubGlobal('location', new URL('https://app.example/'))
  // The inbox stamps a share with `Date.now()`, so the clock starts at the present for its age to
  // come out right.
  const clock = testClock(new Date())
  const platform = testPlatform({ clock, files: testFiles(() => clock.now().getTime()) })
  let owner: string | undefined
  // The owner is looked up at each share, so `signIn` still counts after the inbox is built.
  const inbox = new ShareInbox({ ...platform, owner: async () => owner })
  const signIn = (next: string) => {
    owner = next
  }
  const share = (files: readonly File[], words: Record<string, string> = {}) => {
    const body = new FormData()
    for (const file of files) body.append('files', file)
    for (const [name, text] of Object.entries(words)) body.append(name, text)
    // The request names no origin, which the inbox treats like "null" and accepts.
    return inbox.answer(new Request('https://app.example/share-in', { method: 'POST', body }))
  }
  // The folder before the name holds the time and the index, which differ from run to run.
  const kept = async () => (await platform.files.list()).map(({ path }) => path.slice(path.lastIndexOf('/') + 1))
  // A new App has nothing in memory from the one before, so this stands for a restart as well.
  const open = () => new App(platform).get(ShareInService)
  return { clock, platform, inbox, signIn, share, kept, open }
}

const photo = new File(['photo'], 'bill.jpg', { type: 'image/jpeg' })
/**
 * The type says nothing of a PDF, and the name holds slashes and angle brackets. Each unsuitable
 * character becomes "_", which gives `Bill_7_..__b_.PDF`.
 */
const pdf = new File(['paper'], 'Bill 7/../<b>.PDF', { type: 'application/octet-stream' })
const word = new File(['word'], 'Rates.docx', { type: 'application/msword' })

test('files, words and a link are kept until a group has them; what a chat can’t take is told and goes', async () => {
  const { share, kept, open, inbox } = phoneThatShares()
  expect(inbox.answer(new Request('https://app.example/'))).toBeUndefined()
  // The text is trimmed and doesn't contain the link, so the two are joined by a line break.
  // `empty.txt` has a name, so it is reported instead of passed over like a form's nameless empty
  // entry.
  const answer = await share([photo, pdf, word, new File([], 'empty.txt')], { text: ' Pay ', url: 'https://a.example' })
  expect([answer?.status, answer?.headers.get('location')]).toEqual([303, 'https://app.example/'])

  const { payload, settle } = (await open().take())!
  expect(payload.text).toBe('Pay\nhttps://a.example')
  expect(payload.acceptedFiles.map(({ name, isPdf }) => [name, isPdf])).toEqual([
    ['bill.jpg', false],
    ['Bill_7_..__b_.PDF', true],
  ])
  expect(payload.unsupportedFiles.map(({ name }) => name)).toEqual(['Rates.docx'])
  expect(payload.skipped).toEqual([{ name: 'empty.txt', reason: 'empty' }])
  // Settling removes the unsupported file and ends the share, while the accepted files stay on the
  // disk.
  await settle()
  expect(await kept()).toEqual(['bill.jpg', 'Bill_7_..__b_.PDF'])
  expect(await open().take()).toBeUndefined()
})

test('one window shows it, a restart finds it again, and the next share takes its place with its files', async () => {
  const { share, kept, open } = phoneThatShares()
  await share([photo])
  const first = (await open().take())!
  expect(await open().take()).toBeUndefined()
  first.release()
  const again = (await open().take())!
  expect(again.payload).toEqual(first.payload)
  await share([word])
  // The new note is written before the files of the old one are deleted, so the first share's
  // holder finds it no longer waiting.
  expect([await again.isWaiting(), await kept()]).toEqual([false, ['Rates.docx']])
  // What the older list still says can't take the newer share away.
  await again.drop()
  const newer = (await open().take())!
  await newer.drop()
  expect([await kept(), await open().take()]).toEqual([[], undefined])
})

test('a web page that says where it comes from puts nothing into the list, and replaces nothing there', async () => {
  const { share, open, inbox } = phoneThatShares()
  await share([photo])
  const form = (origin: string) => {
    const body = new FormData()
    body.append('files', pdf)
    return new Request('https://app.example/share-in', { method: 'POST', body, headers: { origin } })
  }
  // The sender gets the same redirect as for a share that was kept, but its form is never read.
  expect((await inbox.answer(form('https://bad.example')))?.status).toBe(303)
  const names = async () => {
    const share = await open().take()
    // Without the release, the second call of `names` would find the share still held.
    share?.release()
    return [share?.payload.acceptedFiles.map(({ name }) => name), share?.payload.skipped]
  }
  expect(await names()).toEqual([['bill.jpg'], []])
  await inbox.answer(form('null'))
  expect(await names()).toEqual([['Bill_7_..__b_.PDF'], [{ name: 'bill.jpg', reason: 'replaced' }]])
})

test('a full phone keeps no half share, and the app can say what is missing', async () => {
  const { share, kept, open, platform } = phoneThatShares()
  // Writing the file fails, but the note is still stored and carries the reason.
  platform.files.full = true
  await share([photo])
  platform.files.full = false
  const { payload } = (await open().take())!
  expect([payload.hasContent, payload.skipped]).toEqual([false, [{ name: 'bill.jpg', reason: 'noRoom' }]])
  // Here the file is written and the first put of the note fails. The inbox then deletes the file
  // and writes a second note that lists it as `noRoom`.
  vi.spyOn(platform.boxes.open('share_in'), 'put').mockRejectedValueOnce(new Error('No room'))
  await share([photo])
  expect([await kept(), (await open().take())?.payload.skipped]).toEqual([[], [{ name: 'bill.jpg', reason: 'noRoom' }]])
})

test('after six hours nobody means it any more', async () => {
  const { share, kept, open, clock } = phoneThatShares()
  await share([photo])
  // One minute short of six hours the share still opens; the next move brings it to one minute
  // past.
  await clock.move(6 * HOUR - 60_000)
  const shown = await open().take()
  expect(shown).toBeDefined()
  shown?.release()
  await clock.move(120_000)
  expect([await open().take(), await kept()]).toEqual([undefined, []])
})

test('what one person has shared opens for nobody else', async () => {
  const { share, kept, open, signIn } = phoneThatShares()
  // The note carries this owner, and nothing here signs the opening app in as the same one.
  signIn('tenant/somebody')
  await share([photo])
  expect([await open().take(), await kept()]).toEqual([undefined, []])
})

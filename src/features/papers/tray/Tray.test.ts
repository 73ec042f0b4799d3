/*
 * Runs a whole `Tray` on a test phone with its own backend, clock, network and lifecycle, and
 * looks at the words of its pages, the trays that are kept and what was paid for. `openTray` signs
 * in, writes the photos, lets the test order its faults, replaces the photo worker and only then
 * starts the tray. The tests then move the clock, often through `until` and `settled`. The text
 * inside a photo decides what the worker says of it.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { PhotoScreens } from '#core/photos/PhotoScreens.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { KeptTrays } from '#data/papers/precheck/KeptTrays.ts'
import { testBoxes } from '#platform/boxes/testBoxes.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { Tray } from './Tray.ts'

const PRECHECK = '/api/sales/smart-sale/precheck'
const CLEAR = { sharpness: 400, mean: 180, spread: 40, darkShare: 0.1, width: 3000, height: 2250 }

/**
 * `before` runs after signing in and writing the photos but before the tray exists, so faults
 * ordered there meet its very first requests.
 */
interface Wishes {
  readonly photos?: readonly string[]
  readonly normalPhotoMode?: boolean
  readonly hasComeBack?: boolean
  readonly before?: (phone: ReturnType<typeof testApp>) => Promise<unknown>
}

/** A tray with these photos, on a phone that finds every photo clear unless its name says otherwise. */
async function openTray({ photos = ['1.jpg'], normalPhotoMode = false, before, ...more }: Wishes = {}) {
  const lifecycle = testLifecycle()
  const connectivity = testConnectivity()
  const phone = testApp({ lifecycle, connectivity })
  await signIn(phone, '9000000006')
  const { app, world, platform, clock } = phone
  app.get(AppConfig).settle()
  // The name goes into the bytes. It steers the worker below, and gives each photo a hash of its
  // own.
  for (const photo of photos) await platform.files.write(photo, `photo ${photo}`)
  await before?.(phone)
  // Takes the place of two kinds of work: 'cut' returns the same blob unless its text has 'large',
  // and other jobs count as measuring. 'broken' makes measuring fail, and 'blurred' lowers the
  // sharpness from 400 to 3.
  const work = async (job: string, photo: Blob) => {
    const text = await photo.text()
    if (job === 'cut') return text.includes('large') ? new Blob(['reduced']) : photo
    if (text.includes('broken')) throw new Error('The worker is gone')
    return text.includes('blurred') ? { ...CLEAR, sharpness: 3 } : CLEAR
  }
  vi.spyOn(app.get(PhotoWorker), 'run').mockImplementation(work as never)
  const shopId = world.get(Shops).all[0]!.id
  const input = { groupId: 'g', shopId, shopLabel: 'Shop', initialPaths: photos, normalPhotoMode, ...more }
  const tray = new Tray(app, input)
  const end = tray.start()
  const words = () => tray.state.pages.map((page) => tray.state.stateOf(page).word)
  // At most 300 steps of 350 ms, which is 105 seconds of test time, so even an answer delayed by
  // 60 seconds arrives. After that the expectation fails instead of waiting forever.
  const until = async (isSo: () => boolean) => {
    for (let step = 0; step < 300 && !isSo(); step++) await clock.move(350)
    expect(isSo()).toBe(true)
  }
  // Pages arrive some time after the start, and `every` is true of an empty list, so the length
  // has to be asked as well.
  const settled = () =>
    until(() => {
      const { pages, checking } = tray.state
      return pages.length > 0 && pages.every((page) => page.phoneResult) && checking.size === 0
    })
  // How often each photo was paid for: [1, 1] means two photos, once each.
  const paid = () => Object.values((world.holds().prechecks as { paid: Record<string, number> }).paid)
  return { ...phone, lifecycle, connectivity, tray, end, words, until, settled, paid, input }
}

test('each page gets its own verdict, and only what the phone finds clear is paid for', async () => {
  const photos = ['1.jpg', 'blurred.jpg', 'broken.jpg', '4.jpg']
  const { words, settled, paid, tray } = await openTray({
    photos,
    before: ({ order }) => order('verdicts', { verdicts: ['green', 'red'] }),
  })
  await settled()
  // The two ordered verdicts go to '1.jpg' and '4.jpg'. The blurred page is 'laal' by the phone's
  // own measure and the broken one 'dhoosar' because it couldn't be measured, so neither is paid
  // for.
  expect(words()).toEqual(['hari', 'laal', 'dhoosar', 'laal'])
  expect(tray.state.pages[2]!.serverReply?.why).toBe('phone_quality_not_checked')
  expect(paid()).toEqual([1, 1])
  expect(await tray.sending.collect()).toBeUndefined()
})

test.each([
  ['a lost line', { cut: true }, 'hari'],
  ['a fault of the server', { status: 500 }, 'dhoosar'],
])('after %s in the background a page is checked again only where that may help', async (_what, fault, word) => {
  const { tray, lifecycle, clock, words, until, settled, paid } = await openTray({
    before: ({ order }) => order('fail', { path: '/api/sales/smart-sale/precheck', ...fault }),
  })
  // The check has to be under way before the app is hidden, or there would be nothing to
  // interrupt.
  await until(() => tray.state.checking.size === 1)
  lifecycle.become('hidden')
  await until(() => tray.state.checking.size === 0)
  expect(words()).toEqual(['dhoosar'])
  lifecycle.become('front')
  await clock.move(400)
  await settled()
  // After the lost line the page is checked once more and paid for once. After the server's fault
  // the empty list shows that no further check went through.
  expect([words(), paid()]).toEqual([[word], word === 'hari' ? [1] : []])
})

test('one tap asks again about every page that a bad line has left without an answer', async () => {
  const { tray, settled, words, paid } = await openTray({
    photos: ['1.jpg', '2.jpg', '3.jpg'],
    before: async ({ order }) => {
      await order('verdicts', { verdicts: ['green', 'green', 'not_checked'] })
      // The verdicts themselves are made; it is the asking for them that is held up, twice for 40
      // seconds.
      await order('delay', { path: '/api/sales/smart-sale/precheck/operations', ms: 40_000, times: 2 })
    },
  })
  await settled()
  expect(words()).toEqual(['dhoosar', 'dhoosar', 'dhoosar'])
  // Only the second page is named, yet the first gets its answer too. The third stays 'dhoosar'
  // because 'not_checked' is its verdict, and no page is paid for twice.
  tray.worker.retry(tray.state.pages[1]!)
  await settled()
  expect([words(), paid()]).toEqual([
    ['hari', 'hari', 'dhoosar'],
    [1, 1, 1],
  ])
})

test.each([
  ['late', 'delay', { ms: 60_000 }],
  ['only after the network has returned', 'fail', {}],
])('junk lies aside until the server turns out to take ordinary photos: %s', async (_when, what, fault) => {
  const { tray, until, words, connectivity } = await openTray({
    normalPhotoMode: true,
    before: async ({ order }) => {
      await order('verdicts', { verdicts: ['junk'] })
      await order(what, { path: '/api/chat/capabilities', ...fault })
    },
  })
  // As long as the phone doesn't know that ordinary photos are taken, a junk page leaves `pages`
  // and lies aside.
  await until(() => tray.state.setAside.length === 1)
  expect(tray.state.pages).toEqual([])
  // A late answer comes by itself as the clock moves, but a failed request needs the change of
  // network.
  if (what === 'fail') connectivity.become('mobile')
  await until(() => tray.state.pages.length === 1)
  expect(words()).toEqual(['dhoosar'])
  // Until now the page was only 'dhoosar': it may go as an ordinary photo only after the user has
  // seen it, and the small picture is enough for that.
  await tray.photoShown(tray.state.pages[0]!, '1.jpg', 'shownSmall')
  expect(words()).toEqual(['normal-photo'])
  const pages = await tray.sending.collect()
  expect(pages?.map(({ extra }) => extra)).toEqual([{ chat_intent: 'normal_photo' }])
})

test('what lies aside doesn’t bring the tray back once the other pages have gone', async () => {
  const { tray, app, until, clock, end, platform } = await openTray({
    photos: ['1.jpg', '2.jpg'],
    before: ({ order }) => order('verdicts', { verdicts: ['junk'] }),
  })
  // Both are needed: one page lying aside and the other ready to be sent.
  await until(() => tray.state.setAside.length === 1 && tray.state.isReady)
  const aside = tray.state.setAside[0]!.path
  const pages = await tray.sending.collect()
  end()
  // Moves no time, but gives work that `end` has left pending a chance to run.
  await clock.move(0)
  // The collected page is still remembered, while the file of the one set aside is gone.
  expect(await app.get(KeptTrays).left('g')).toEqual(pages?.map(({ path }) => path))
  expect(await platform.files.read(aside)).toBeUndefined()
})

test('without a network his photos stay behind for later, unless the phone is too full to remember them', async () => {
  const { tray, connectivity, settled, until, words, platform } = await openTray()
  connectivity.become('none')
  await until(() => tray.state.pages.length === 1)
  // It isn't even measured yet.
  expect(await tray.state.keepForNetwork()).toBe(true)
  await settled()
  expect([words(), await tray.state.keepForNetwork()]).toEqual([['dhoosar'], true])
  connectivity.become('wifi')
  await settled()
  // With a verdict on the page there is nothing left to wait for the network.
  expect([words(), await tray.state.keepForNetwork()]).toEqual([['hari'], false])
  connectivity.become('none')
  // From here on the phone can't write down its trays, so the new page can't be promised for
  // later.
  vi.spyOn(platform.boxes.open('photo_trays'), 'putAll').mockRejectedValue(new Error('No space'))
  await tray.state.add([{ path: '2.jpg' }], 'camera')
  expect(await tray.state.keepForNetwork()).toBe(false)
})

test('a tray that comes back although its check fails again lets him choose, unless there is no network', async () => {
  // Nine failures, so that repeated requests fail as well.
  const before: Wishes['before'] = ({ order }) => order('fail', { path: PRECHECK, status: 503, times: 9 })
  const first = await openTray({ before })
  await first.settled()
  expect(await first.tray.state.keepForNetwork()).toBe(true)
  // This is a fresh phone; `hasComeBack` alone tells the tray that it isn't the first time.
  const { tray, settled, connectivity } = await openTray({ before, hasComeBack: true })
  await settled()
  // The first tray waited quietly after the same failure. This one refuses to, and reports itself
  // unchecked.
  expect([await tray.state.keepForNetwork(), tray.state.isUnchecked]).toEqual([false, true])
  connectivity.become('none')
  expect(await tray.state.keepForNetwork()).toBe(true)
})

test.each<[string, Wishes]>([
  ['gets no answer yet', { before: ({ order }) => order('delay', { path: PRECHECK, ms: 60_000 }) }],
  ['the server fails to check', { before: ({ order }) => order('fail', { path: PRECHECK, status: 500 }) }],
  ['the phone can’t measure', { photos: ['broken.jpg'] }],
])('whoever wants to leave a page that %s is asked, and may have it wait for the camera', async (_what, wishes) => {
  const { app, tray, until, end, clock } = await openTray(wishes)
  const { state } = tray
  // Covers all three cases: the slow one is still checking, the other two already have a reply,
  // which for a photo that can't be measured comes from the phone.
  await until(() => Boolean(state.pages[0]?.serverChecking || state.pages[0]?.serverReply))
  // Five seconds are far less than the ordered delay of 60, so the slow check is still without an
  // answer.
  await clock.move(5000)
  expect([await state.keepForNetwork(), state.isUnchecked]).toEqual([false, true])
  expect(await state.putAside()).toBe(true)
  end()
  await clock.move(0)
  const trays = app.get(KeptTrays)
  // What was put aside by the user is kept with that mark, which tells it from a tray that was
  // merely left.
  expect((await trays.left('g')).map((path) => trays.known(path)?.isPutAside)).toEqual([true])
})

test('a check that was on its way when the phone changed its network is asked again, and paid for once', async () => {
  const { tray, connectivity, until, settled, words, paid } = await openTray({
    before: ({ order }) => order('fail', { path: '/api/sales/smart-sale/precheck', cut: true }),
  })
  await until(() => tray.state.pages[0]?.serverChecking === true)
  // Changes the network while the request is open.
  connectivity.become('mobile')
  await settled()
  expect([words(), paid()]).toEqual([['hari'], [1]])
})

test('a photo that isn’t what was judged stays here, and a second tap sends nothing', async () => {
  const { tray, settled, platform, words } = await openTray({ normalPhotoMode: true, photos: ['1.jpg', '2.jpg'] })
  await settled()
  // Both calls begin before either has finished, as with a quick double tap, and only the first
  // gets the pages.
  expect(await Promise.all([tray.sending.collect(), tray.sending.collect()])).toMatchObject([
    [{ path: '1.jpg' }, { path: '2.jpg' }],
    undefined,
  ])
  expect(await tray.normalPhotos.mark(tray.state.pages[0]!)).toBe(true)
  // `mark` has stored the hash of the old bytes. With other bytes under the same path the hash no
  // longer fits, so nothing is collected and the page falls back to 'dhoosar', while its neighbour
  // keeps 'hari'.
  await platform.files.write('1.jpg', 'another photo')
  expect(await tray.sending.collect()).toBeUndefined()
  expect(words()).toEqual(['dhoosar', 'hari'])
})

test('a phone too full to remember the tray still shows its pages, and lets them go', async () => {
  const { tray, settled } = await openTray({
    before: async ({ platform }) => {
      // Reading works on an empty box, but both ways of writing fail, and that from before the
      // tray is made.
      vi.spyOn(platform.boxes, 'open').mockImplementation((name) => {
        const full = async () => Promise.reject(new Error('No space'))
        return { ...testBoxes().open(name), put: full, putAll: full }
      })
    },
  })
  await settled()
  expect(await tray.sending.collect()).toMatchObject([{ path: '1.jpg' }])
})

test('a photo is remembered from the shutter on, and waited for, however long the phone works on it', async () => {
  const { app, tray, settled, end, until, platform, clock } = await openTray()
  await settled()
  // From now on the worker gives no answer. This comes after `settled`, so the first page already
  // has its verdict and only the new photo hangs.
  vi.spyOn(app.get(PhotoWorker), 'run').mockReturnValue(new Promise<never>(() => {}))
  app.get(PhotoScreens).take = async () => new Blob(['a large photo'])
  // Not awaited, because adding can't finish while the worker hangs.
  void tray.camera.addPages()
  // Two notes, the first page and the new shot, although the shot isn't a finished page yet.
  await until(() => tray.state.notes.length === 2)
  expect(await tray.sending.collect()).toBeUndefined()
  // A new caption while the photo is still in work mustn't drop that photo from what is kept.
  tray.state.setCaption('Evening')
  end()
  await clock.move(0)
  const [, taken] = await app.get(KeptTrays).left('g')
  expect(await (await platform.files.read(taken!))?.text()).toBe('a large photo')
})

test('a large photo from the gallery is made smaller before the server sees it', async () => {
  const { settled, platform, world } = await openTray({ photos: ['large.jpg'] })
  await settled()
  // The smaller copy has replaced the original under the same path.
  expect(await (await platform.files.read('large.jpg'))?.text()).toBe('reduced')
  // Payments are kept by the hash of the bytes, so this shows which bytes the server was given.
  expect(Object.keys((world.holds().prechecks as { paid: object }).paid)).toEqual([await sha256(new Blob(['reduced']))])
})

test('after signing out nothing is written, and the photos wait for their owner', async () => {
  const phone = await openTray({ photos: ['1.jpg', '2.jpg'] })
  const { tray, app, end, clock, platform } = phone
  const [page] = tray.state.pages
  await app.session.clearSession()
  end()
  // Time enough for checks that had begun to answer; their replies must not reach the page any
  // more.
  await clock.move(40_000)
  expect(page?.serverReply).toBeUndefined()
  // Empty only because nobody is signed in: the same question brings both photos back after the
  // next sign-in.
  expect(await app.get(KeptTrays).left('g')).toEqual([])
  await signIn(phone, '9000000006')
  expect(await app.get(KeptTrays).left('g')).toEqual(['1.jpg', '2.jpg'])

  // A second tray over the same photos, to show that giving up removes both the record and the
  // files.
  const again = new Tray(app, { ...phone.input, initialPaths: ['1.jpg', '2.jpg'] })
  const endAgain = again.start()
  await phone.until(() => again.state.pages.length === 2)
  await again.state.giveUp()
  endAgain()
  expect([await app.get(KeptTrays).left('g'), await platform.files.read('1.jpg')]).toEqual([[], undefined])
})

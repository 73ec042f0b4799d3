/*
 * Tests how pages get from the scanner or the picker into the purchase form, with a test app whose
 * camera, photo screens and server answers are replaced. The helper signs in once and can open the
 * app several times on the same phone, which is how a restart is played. Each test then drives the
 * capture object and looks at the pages, messages and files that result.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { PhotoScreens } from '#core/photos/PhotoScreens.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snacks } from '#kit/stack/snack.ts'
import { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { SlipCapture } from './SlipCapture.ts'

// The page stack is shared by the whole module, so a sheet left open by one test would be found by
// the next.
beforeEach(() => pageStack.closeAll())

async function form() {
  const phone = testApp()
  await signIn(phone, '9000000005')
  // Each call builds a new app, state and capture over the same phone, so what a second call finds
  // must have been stored by the first.
  const open = async () => {
    const app = phone.open()
    await app.get(ShopSelectionProvider).loadShops()
    const state = new PurchaseEntryState(app, {
      category: 'Wine',
      day: '2026-01-05' as BookingDay,
      products: [],
      stock: new Map(),
    })
    return { app, state, leave: state.start(), capture: new SlipCapture(app, state) }
  }
  // Unless a test says otherwise, the picker hands over one file with the same content each time.
  const chooseFiles = vi.fn(async () => [new File(['picked'], 'image.jpg')])
  phone.platform.camera.chooseFiles = chooseFiles
  return { ...phone, open, chooseFiles }
}

// Three scans in a row: cancelled, which adds nothing; refused, which falls back to the picker
// once; and successful, which adds the cropped page as the second one.
test('a page of the scanner is kept; only a cancelled scan opens no picker', async () => {
  const { open, chooseFiles, platform } = await form()
  const { app, state, capture } = await open()
  const screens = app.get(PhotoScreens)
  screens.take = async () => undefined
  await capture.add('bill', 'camera')
  expect([state.bills.length, chooseFiles.mock.calls.length]).toEqual([0, 0])
  screens.take = async () => 'refused'
  await capture.add('bill', 'camera')
  expect([state.bills.length, chooseFiles.mock.calls.length]).toEqual([1, 1])
  screens.take = async () => new Blob(['taken'])
  screens.crop = async () => new Blob(['cropped'])
  // Two files remain for two bill pages: the picked photo and the cropped scan.
  await capture.add('bill', 'camera')
  // The whole photo isn't needed any more.
  expect(await platform.files.list()).toHaveLength(2)
  expect(await state.bills[1]!.file.text()).toBe('cropped')
})

test('whoever chooses more pages than a bill may have is told how many are left out', async () => {
  const { open, chooseFiles } = await form()
  const { state, capture } = await open()
  // Each file has its own content, 0 to 11, because equal pages would be dropped as duplicates
  // before the limit is reached. Of 12 pages 10 fit and 2 are left out.
  chooseFiles.mockResolvedValue(Array.from({ length: 12 }, (_, at) => new File([`${at}`], 'image.jpg')))
  await capture.add('bill', 'gallery')
  expect([state.bills.length, snacks.shown?.text]).toEqual([10, '2 photos not added — at most 10'])
})

test('a gate pass can be picked while the bill is still looked at, and none is read without the other', async () => {
  const { open, order, clock } = await form()
  const { state, capture } = await open()
  // The slow server keeps the bill's check going while the gate pass is picked and has to wait its
  // turn.
  await order('delay', { path: '/api', ms: 2000 })
  const both = [capture.add('bill', 'gallery'), capture.add('gatePass', 'gallery')]
  await vi.waitFor(() => expect(state.adding).toBe('bill'))
  await clock.move(2000)
  await Promise.all(both)
  expect([state.bills.length, state.gatePasses.length, state.adding]).toEqual([1, 1, undefined])
})

test('a page that is used anyway stays so when one before it goes, and after a restart', async () => {
  const { open, chooseFiles, order } = await form()
  const first = await open()
  // The second b is a duplicate and is dropped, so two pages are checked and the two answers below
  // fit them: the first is fine, the second doubtful.
  chooseFiles.mockResolvedValue(['a', 'b', 'b'].map((page) => new File([page], 'image.jpg')))
  await order('photo-quality', { answers: [{}, { advisory: true }] })
  const adding = first.capture.add('bill', 'gallery')
  const question = await vi.waitUntil(() => pageStack.open[0])
  // No page reaches the form before the last question is answered, not even the one that passed.
  expect(first.state.bills).toEqual([])
  // It would begin without the pages that are on their way.
  await first.state.read()
  expect(first.state.phase).toBe('upload')
  pageStack.close(question, true)
  await adding
  expect(first.state.bills.map(({ isKeptAnyway }) => isKeptAnyway)).toEqual([false, true])
  // The mark belongs to the page and not to its position, so it has to survive the removal of the
  // first page.
  first.state.setPages('bill', first.state.bills.slice(1))
  await first.state.saveNow()
  first.leave()

  // The second opening stands for the restart: the saved draft has to turn up and bring the mark
  // back.
  const { state } = await open()
  await vi.waitFor(() => expect(state.drafts).toHaveLength(1))
  await state.resume(state.drafts[0]!)
  expect(state.bills).toMatchObject([{ isKeptAnyway: true }])
})

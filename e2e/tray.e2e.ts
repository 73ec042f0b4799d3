import { Desk } from './Desk.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const SALESMAN = '9000000006'
const PRECHECK = '/api/sales/smart-sale/precheck'

/**
 * The phone asks for the desk, so the desk exists first and its film can serve as the camera. Each
 * road then begins in the sales chat, signed in, with Page 1 in view.
 */
const trayRoad = road
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from the pattern what a fixture needs
  .extend('desk', async ({}, { onCleanup }) => {
    const desk = await Desk.withPage('Page 1')
    onCleanup(desk.clear)
    return desk
  })
  .extend('phone', async ({ newPhone, desk }) => {
    const phone = await newPhone({ sees: desk.film })
    await phone.allow('camera')
    await phone.signIn(SALESMAN)
    await phone.openSales()
    return phone
  })

async function take(phone: Phone): Promise<void> {
  await phone.get('camera-take').tap()
  // The camera has to be gone before the next step, or a tap meant for the tray could come too
  // early.
  await expect(phone.get('camera-take')).toBeHidden()
}

async function add(phone: Phone, desk: Desk, name: string): Promise<void> {
  // Laid before the camera opens, so that the photo shows this page and not the one before.
  await desk.lay(name)
  await phone.get('tray-jodo').tap()
  await take(phone)
}

/**
 * Just the parts of a message that these roads compare.
 */
interface Sent {
  body: string
  reply_to_id: string | null
  metadata: Record<string, unknown>
}
async function sentTo(standIn: StandIn): Promise<Sent[]> {
  const { chat } = await standIn.call('GET /standin/world')
  return chat.find(({ profile }: { profile: string }) => profile === 'sales').messages
}
/**
 * One number for each page that was checked, telling how often it was paid: [1, 1] means two
 * pages, each paid once.
 */
const paidPages = async (standIn: StandIn): Promise<number[]> =>
  Object.values((await standIn.call('GET /standin/world')).prechecks.paid)

/** Every photo that still lies on the phone. */
const photosOn = (phone: Phone): Promise<string[]> =>
  phone.page.evaluate(async () => {
    const found: string[] = []
    // Goes down through all folders below "files" in the browser's private storage. If the app has
    // never made that folder, the lookup fails instead of giving an empty list, so ask only after
    // a photo was taken.
    const look = async (folder: FileSystemDirectoryHandle) => {
      for await (const [name, entry] of folder.entries()) {
        if (entry.kind === 'directory') await look(entry as FileSystemDirectoryHandle)
        else if (name.endsWith('.jpg')) found.push(name)
      }
    }
    await look(await (await navigator.storage.getDirectory()).getDirectoryHandle('files'))
    return found
  })

trayRoad(
  'four pages outlive the death of the app with what they answer, and arrive as one album exactly once',
  async ({ phone, desk, standIn }) => {
    // The answer is chosen before the first photo and must still hold after two kills of the
    // browser; every page is checked for it below.
    await phone.hold(phone.page.locator('[data-testid^="v2-reply-target-"]').last(), phone.get('v2-message-menu'))
    await phone.get('v2-reply-action').tap()
    await phone.get('v2-camera').tap()
    await take(phone)
    for (const name of ['Page 2', 'Page 3', 'Page 4']) await add(phone, desk, name)
    await expect(phone.get('tray-thumb-3')).toBeVisible()
    await phone.killBrowser()
    await phone.open()
    await phone.openSales()
    await expect(phone.get('tray-send-ready')).toBeVisible()
    for (const at of [0, 1, 2, 3]) await expect(phone.get(`tray-thumb-${at}-hari`)).toBeVisible()
    await phone.get('tray-caption').fill('Evening pages')
    // The caption must be stored before the browser is killed, since nothing can be saved
    // afterwards.
    await phone.remembers('Evening pages')
    await phone.killBrowser()
    await phone.open()
    await phone.openSales()
    await expect(phone.get('tray-caption')).toHaveValue('Evening pages')
    await expect(phone.get('tray-send-ready')).toBeVisible()
    // Two quick taps, and still only four messages may arrive.
    await phone.get('tray-bhejo').dblclick()

    await expect.poll(async () => (await sentTo(standIn)).length).toBe(4)
    const sent = await sentTo(standIn)
    // The caption goes with the first page alone.
    expect(sent.map(({ body }) => body)).toEqual(['Evening pages', '', '', ''])
    expect(sent.map(({ metadata }) => metadata.album_index)).toEqual([0, 1, 2, 3])
    expect(sent.map(({ reply_to_id }) => reply_to_id)).not.toContain(null)
    expect(new Set(sent.map(({ metadata }) => metadata.album_id)).size).toBe(1)
    // The pages were restored twice without being checked at a price again.
    expect(await paidPages(standIn)).toEqual([1, 1, 1, 1])
    await phone.open()
    await phone.openSales()
    await expect.poll(() => photosOn(phone)).toEqual([])
    await expect(phone.get('v2-tray')).toBeHidden()
    // Asked again after a fresh start, when a leftover in the tray could have been sent a second
    // time.
    expect(await sentTo(standIn)).toHaveLength(4)
  },
)

trayRoad(
  'a page held three times can go anyway, and nothing that was given up stays',
  async ({ phone, desk, standIn }) => {
    // One verdict for the first photo and one for each of the two retakes in the loop.
    await standIn.call('POST /standin/verdicts', { verdicts: ['red', 'red', 'red'] })
    await phone.get('v2-camera').tap()
    await take(phone)
    await expect(phone.get('tray-ruka-wajah')).toContainText('total amount')
    await expect(phone.get('tray-wajah-box-B4:amount')).toBeVisible()
    for (const name of ['Page 1 again', 'Page 1 once more']) {
      await phone.get('tray-info').tap()
      await expect(phone.get('tray-haalat-laal')).toBeVisible()
      // After the first and the second red there is only the retake. The way past the check opens
      // with the third.
      await expect(phone.get('tray-phir-bhi')).toBeHidden()
      await desk.lay(name)
      await phone.get('tray-dobara').tap()
      await take(phone)
      await phone.get('tray-info-laal').waitFor()
      await phone.get('tray-info').tap()
    }
    await phone.get('tray-info').tap()
    await phone.get('tray-phir-bhi').tap()
    // Three photos were taken of this page; the two that were replaced must be gone.
    await expect.poll(async () => (await photosOn(phone)).length).toBe(1)

    await add(phone, desk, 'Page 2')
    await expect(phone.get('tray-page-position')).toHaveText('2 of 2')
    // Takes away the second page, so that only the overridden one is sent.
    await phone.get('tray-top-hatao').tap()
    await phone.get('tray-bhejo').tap()
    await expect.poll(async () => (await sentTo(standIn)).length).toBe(1)
    // The message itself says that the page went out against the verdict.
    expect((await sentTo(standIn))[0]!.metadata).toMatchObject({ precheck_override: true })

    await phone.get('v2-camera').tap()
    await take(phone)
    // Until it is checked, he could have it wait for the camera instead.
    await phone.get('tray-send-ready').waitFor()
    // Going back asks first. "No" leaves the tray open with its page; "yes" closes it and deletes
    // the photo.
    await phone.page.goBack()
    await phone.get('tray-chhodo-nahi').tap()
    await expect(phone.get('tray-chhodo-nahi')).toBeHidden()
    await expect(phone.get('v2-tray')).toBeVisible()
    await phone.page.goBack()
    await phone.get('tray-chhodo-haan').tap()
    await expect(phone.get('v2-tray')).toBeHidden()
    await expect.poll(() => photosOn(phone)).toEqual([])
  },
)

trayRoad('a check that the network cuts off is taken up again, and paid for once', async ({ phone, standIn }) => {
  await standIn.call('POST /standin/fail', { path: PRECHECK, cut: true })
  await phone.get('v2-camera').tap()
  await take(phone)
  await phone.get('tray-info-dhoosar').waitFor()
  await expect(phone.get('tray-bhejo-likha')).toContainText('Not checked yet: 1')
  // Sending an unchecked page sends nothing here; it leads to the reason and to the button for
  // another check.
  await phone.get('tray-bhejo').tap()
  await expect(phone.get('tray-haalat-anjaan')).toContainText('Look at your network')
  await phone.get('tray-phir-jaanch').tap()
  await expect(phone.get('tray-send-ready')).toBeVisible()
  // The check was asked for twice, but the page is paid for once.
  expect(await paidPages(standIn)).toEqual([1])
})

trayRoad(
  'pages photographed without a network wait while he reads on, and are checked when it is back',
  async ({ phone, desk, standIn }) => {
    await phone.get('v2-camera').tap()
    // The camera is opened while there is still a network; only the photo is taken without one.
    await phone.get('camera-take').waitFor()
    await phone.offline()
    await take(phone)
    for (const name of ['Page 2', 'Page 3']) await add(phone, desk, name)
    await expect(phone.get('tray-bhejo-likha')).toHaveText('Not checked yet: 3. Look at your network.')
    // Without a network the cross asks nothing: it closes the tray, keeps the pages and leaves a
    // note in the chat.
    await phone.get('tray-band').tap()
    await expect(phone.page.getByText('3 photos are kept here, not sent yet.')).toBeVisible()
    await expect(phone.get('v2-tray')).toBeHidden()
    await phone.get('v2-chat-suchi').press('End')

    await phone.get('v2-camera').tap()
    for (const at of [0, 1, 2]) await expect(phone.get(`tray-thumb-${at}`)).toBeVisible()
    await expect(phone.get('tray-bhejo-likha')).toContainText('Not checked yet: 3')
    await phone.offline(false)
    // Nothing is tapped between the return of the network and this line, so the checks have to
    // start by themselves.
    await expect(phone.get('tray-send-ready')).toBeVisible()
    await phone.get('tray-bhejo').tap()
    await expect.poll(async () => (await sentTo(standIn)).length).toBe(3)
    expect(await paidPages(standIn)).toEqual([1, 1, 1])
    await phone.open()
    await phone.openSales()
    await expect.poll(() => photosOn(phone)).toEqual([])
    expect(await sentTo(standIn)).toHaveLength(3)
  },
)

trayRoad(
  'a page that the server can’t check is thrown away by the cross, or waits for the camera without covering the chat',
  async ({ phone, standIn }) => {
    // Up to nine checks fail, so repeats made by the app don't quietly succeed in the meantime.
    await standIn.call('POST /standin/fail', { path: PRECHECK, status: 500, times: 9 })
    await phone.get('v2-camera').tap()
    await take(phone)
    // The network is fine here, so the tray offers another check and doesn't send him to look at
    // his connection.
    await expect(phone.get('tray-bhejo-likha')).toHaveText('Check again: 1')
    await phone.get('tray-band').tap()
    await phone.get('tray-chhodo-nahi').tap()
    await expect(phone.page.getByText('The photo is kept here, not sent yet.')).toBeVisible()
    await phone.open()
    await phone.openSales()
    // Waits for the chat to be ready. Before that, the tray would be hidden anyway and the next
    // line would prove nothing.
    await phone.get('v2-camera').waitFor()
    await expect(phone.get('v2-tray')).toBeHidden()

    // With a page waiting, this brings back the tray with it; no new photo is taken.
    await phone.get('v2-camera').tap()
    await phone.get('tray-info-dhoosar').waitFor()
    await phone.get('tray-band').tap()
    await phone.get('tray-chhodo-haan').tap()
    await expect(phone.get('v2-tray')).toBeHidden()
    await expect.poll(() => photosOn(phone)).toEqual([])
  },
)

trayRoad(
  'junk lies aside while ordinary photos are not possible, and can be sent by hand',
  async ({ phone, standIn }) => {
    await standIn.call('POST /standin/fail', { path: '/api/chat/capabilities', times: 9 })
    await standIn.call('POST /standin/verdicts', { verdicts: ['junk'] })
    await phone.get('v2-camera').tap()
    await take(phone)
    // A junk page is left out of the tray's own pages. It has to be fetched from the pile first,
    // and then goes out with the usual button.
    await phone.get('tray-alag-khol').tap()
    await phone.get('tray-alag-bhejo-0').tap()
    await phone.get('tray-bhejo').tap()
    await expect.poll(async () => (await sentTo(standIn)).length).toBe(1)
  },
)

/*
 * Goes through the photos and papers of one shop's sales group, first as a manager in the photo
 * viewer and then as the owner in the list of papers. The first road swipes back to the oldest
 * photo, lets a new one arrive meanwhile, and answers the one on the screen; the server's messages
 * show which photo the answer names. The second lets the list fail in several ways before it
 * loads, and then ends the session from elsewhere.
 */
import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const OWNER = '9000000001'
const MANAGER = '9000000003'
const SALESMAN = '9000000006'

interface HeldGroup {
  id: string
  profile: string
  messages: { body: string; metadata: Record<string, unknown>; reply_to_id: string | null }[]
}

async function salesGroup(standIn: StandIn): Promise<HeldGroup> {
  const { chat } = await standIn.call('GET /standin/world')
  return chat.find(({ profile }: HeldGroup) => profile === 'sales')
}

async function openSalesGroup(phone: Phone) {
  await phone.page.getByText('Balaji Wines Main Road').first().tap()
  await expect(phone.get('v2-chat-suchi')).toBeVisible()
}

/** With a mouse: it makes the same pointer events as a finger. */
async function drag({ page }: Phone, ...points: [number, number][]) {
  const [first, ...others] = points
  await page.mouse.move(...first!)
  await page.mouse.down()
  // Goes in six steps per point, so the page sees a movement and not one jump.
  for (const point of others) await page.mouse.move(...point, { steps: 6 })
  await page.mouse.up()
}

/**
 * 'Image 3 of 81' gives 3 and 81. Without such words both are NaN, which equals no expected place.
 */
const placeOf = async (phone: Phone) => {
  const header = await phone.get('v2-photo-viewer').locator('header').innerText()
  const [, at, count] = /Image (\d+) of (\d+)/.exec(header) ?? []
  return { at: Number(at), count: Number(count) }
}

road('a manager goes back through all photos, and answers the one before his eyes', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await openSalesGroup(phone)
  await phone.tapInChat(phone.get('album-tile-1').last())
  await expect(phone.page.locator('.pswp__img').first()).toBeVisible()
  const { count } = await placeOf(phone)
  // Over the months without a photo, to the first one of all.
  await expect(async () => {
    // From left to right leads to earlier photos. Older ones join the count as the viewer goes
    // back, so the whole block repeats until the first photo is reached and more than 80 are
    // counted.
    for (let swipe = 0; swipe < 8; swipe++) await drag(phone, [60, 400], [340, 400])
    expect(await placeOf(phone)).toMatchObject({ at: 1 })
    expect((await placeOf(phone)).count).toBeGreaterThan(80)
  }).toPass({ timeout: patient(150_000) })
  const { count: all } = await placeOf(phone)
  expect(all).toBeGreaterThan(count)

  // The address of the topmost image at a point near the middle of the screen tells which photo is
  // before the eyes, whatever the header counts.
  const middle = () =>
    phone.page.evaluate(
      () => document.elementsFromPoint(195, 420).find((element) => element instanceof HTMLImageElement)?.src,
    )
  await expect.poll(middle).toMatch('blob:')
  const address = await middle()
  const { id } = await salesGroup(standIn)
  // A photo added at the end must raise the count by one and leave the picture in view as it was.
  await standIn.call('POST /standin/message', { group_id: id, from: SALESMAN, media: ['new.png'] })
  await expect.poll(async () => (await placeOf(phone)).count).toBe(all + 1)
  expect(await middle()).toBe(address)

  await phone.get('v2-photo-viewer-reply').tap()
  await phone.get('v2-likhiye').fill('Yeh panna kiska hai?')
  await phone.get('v2-bhejo').tap()
  await expect.poll(async () => (await salesGroup(standIn)).messages.at(-1)?.body).toBe('Yeh panna kiska hai?')
  // The first photo of the group came with its twentieth message.
  const first = `${id.slice(0, 24)}${(20).toString(16).padStart(12, '0')}`
  expect((await salesGroup(standIn)).messages.at(-1)?.reply_to_id).toBe(first)
})

road('the papers of a shop are listed with their states, and go with the session', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  await openSalesGroup(phone)
  const { id } = await salesGroup(standIn)
  // Keys that are whole numbers are listed in rising order, so the faults are ordered from the
  // server in the same order, 403, 404, 500, in which their words are expected below.
  const faults = { 403: 'You may not see', 404: 'no list of photos yet', 500: 'Could not load' }
  for (const status of Object.keys(faults)) {
    await standIn.call('POST /standin/fail', { path: `/api/chat/groups/${id}/photo-manifest`, status: Number(status) })
  }
  await phone.get('group-photo-manifest').tap()
  // Each retry uses up one fault. The tap after the last one gets the real list.
  for (const words of Object.values(faults)) {
    await expect(phone.get('photo-manifest-error')).toContainText(words)
    await phone.get('photo-manifest-retry').tap()
  }
  await expect(phone.get('photo-manifest-part-1-')).toBeVisible()
  await phone.get('photo-manifest-next').tap()
  await expect(phone.get('photo-manifest-part-2-')).toBeVisible()
  await phone.page.locator('[data-testid^="photo-manifest-open-"]').first().tap()
  await expect(phone.get('photo-pages').getByRole('img').first()).toBeVisible()

  // The session ends while a paper is open, so both the pages on screen and the links to papers
  // must go without a tap here.
  await phone.signOutElsewhere()
  await phone.page.bringToFront()
  await expect(phone.get('photo-pages')).toBeHidden()
  await expect(phone.page.getByText('See the original paper')).toHaveCount(0)
})

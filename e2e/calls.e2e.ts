import { heard, listening, watchCalls } from './callWatch.ts'
import { arrive, shown, signInReached, tap, toBackground } from './notifications.ts'
import type { Phone } from './Phone.ts'
import { expect, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

/**
 * The calls show the owner as Ramesh Agarwal and the manager as Vikram Rao; the expectations below
 * rely on these names.
 */
const [OWNER, SUNITA, MANAGER, SALESMAN] = ['9000000001', '9000000002', '9000000003', '9000000006'] as const

/**
 * The order matters: the wrappers come in with an init script, which affects pages loaded after
 * it. If the app were open already, its connections and tracks would go unnoticed.
 */
async function signInToCall(phone: Phone, standIn: StandIn, number: string) {
  await watchCalls(phone)
  await signInReached(phone, standIn, number)
}

/**
 * Starts from a screen that has the calls button, so whatever covers it must be closed first. It
 * returns once the button is tapped, without waiting for an answer.
 */
async function callSunita(phone: Phone, way: 'voice' | 'video' = 'voice') {
  await phone.get('v2-calls').tap()
  await phone.get('v2-call-new').tap()
  // Spaces around the words, capitals and a start in the middle of the name must all still find
  // Sunita, and nobody else, as the single button below shows.
  await phone.get('v2-call-search').fill(' NITA ')
  const button = phone.page.locator(`[data-testid^="v2-call-person-${way}-"]`)
  await expect(button).toHaveCount(1)
  await button.tap()
}

road('the owner calls Sunita, they see each other, and "back" ends it', async ({ phone, newPhone, standIn }) => {
  const sunita = await newPhone()
  await signInToCall(phone, standIn, OWNER)
  await signInToCall(sunita, standIn, SUNITA)
  // Watching the calls has allowed the microphone alone.
  for (const one of [phone, sunita]) await one.allow('camera')
  await phone.get('v2-calls').tap()
  await expect(phone.get('v2-calls-list')).toContainText('Vikram Rao')
  await phone.get('v2-call-new').tap()
  await expect(phone.page.getByText('Vikram Rao').last()).toBeVisible()
  // Checked after another name has appeared in the list, since an empty list would pass as well.
  await expect(phone.page.getByRole('dialog').last().getByText('Kiran Gowda')).toHaveCount(0)
  await phone.page.goBack()
  // Two steps back, out of the choice of people and out of the calls, because callSunita begins
  // with the calls button.
  await phone.page.goBack()

  // She has a dialog open when the call comes in; the button to accept must still be within reach.
  await sunita.get('v2-new-chat').tap()
  await expect(sunita.get('v2-new-chat-search')).toBeVisible()
  await callSunita(phone)
  await expect(phone.get('v2-call-status')).toHaveText('Calling…')
  await sunita.get('v2-call-accept').waitFor()
  await sunita.get('v2-call-accept').tap()
  for (const one of [phone, sunita]) {
    // Matches 00:02 to 00:59, so the clock has to be seen running: 00:00 or 00:01 isn't enough.
    await expect(one.get('v2-call-duration')).toHaveText(/^00:(0[2-9]|[1-5]\d)$/)
    // A running clock says nothing about sound, so packets must have come in on both sides.
    await expect.poll(() => heard(one)).toBeGreaterThan(10)
  }

  await phone.get('v2-call-camera').tap()
  await expect(sunita.get('v2-call-remote-video')).toBeVisible()
  await sunita.get('v2-call-camera').tap()
  for (const one of [phone, sunita]) {
    await expect(one.get('v2-call-remote-video')).toBeVisible()
    await expect(one.get('v2-call-local-video')).toBeVisible()
    // A video element can be visible without a picture. Its videoWidth stays 0 until the size of
    // the incoming video is known.
    const width = () => one.get('v2-call-remote-video').evaluate((video: HTMLVideoElement) => video.videoWidth)
    await expect.poll(width).toBeGreaterThan(100)
  }

  await sunita.get('v2-call-camera').tap()
  await expect(phone.get('v2-call-remote-video')).toBeHidden()
  await phone.page.goBack()
  // Camera tracks count here too, so neither device may stay on after the call on either phone.
  for (const one of [phone, sunita]) await expect.poll(() => listening(one)).toBe(0)
  await expect(phone.get('v2-calls-list')).toContainText('Sunita Agarwal')
})

road('a call goes on while one works, under a strip that leads back to it', async ({ phone, newPhone, standIn }) => {
  const sunita = await newPhone()
  await signInToCall(phone, standIn, OWNER)
  await signInToCall(sunita, standIn, SUNITA)
  await callSunita(phone)
  await sunita.get('v2-call-accept').tap()
  await expect(sunita.get('v2-call-duration')).toHaveText(/^00:\d\d$/)
  // Tapping this notification takes her to another page in the middle of the call. It is pushed
  // without a body, hence nothing after the colon.
  await standIn.call('POST /standin/push', { phone: SUNITA, title: 'Cash', data: { type: 'cash_request' } })
  await expect.poll(() => shown(sunita)).toEqual(['Cash: '])
  await tap(sunita, 'Cash')
  await expect(sunita.page).toHaveURL('/finance/requests')
  const strip = sunita.get('v2-call-strip')
  await expect(strip).toContainText(/Ramesh Agarwal.*00:\d\d/)
  const before = await heard(sunita)
  // The count is taken first and must then grow; a total above zero could come wholly from the
  // time before she left the call screen.
  await expect.poll(() => heard(sunita)).toBeGreaterThan(before)
  await strip.tap()
  await expect(sunita.get('v2-call-duration')).toBeVisible()
  await expect(strip).toBeHidden()
  await sunita.page.setViewportSize({ width: 844, height: 390 })
  // With the phone on its side there are just 390 pixels of height, and the button that ends the
  // call must fit in completely.
  await expect(sunita.get('v2-call-end')).toBeInViewport({ ratio: 1 })
  await sunita.page.setViewportSize({ width: 390, height: 844 })

  // Leaves the call screen a second time, now to end the call from the strip with the settings
  // opened.
  await standIn.call('POST /standin/push', { phone: SUNITA, title: 'Stock', data: { type: 'low_stock' } })
  await expect.poll(() => shown(sunita)).toContain('Stock: ')
  await tap(sunita, 'Stock')
  await expect(strip).toBeVisible()
  await sunita.get('v2-setting-kholo').tap()
  await sunita.get('v2-call-strip-end').tap()
  await expect(strip).toBeHidden()
  await expect(phone.get('v2-call-status')).toHaveText('Call ended')
  for (const one of [phone, sunita]) await expect.poll(() => listening(one)).toBe(0)
})

road(
  'a hidden phone rings by a notification, which refuses the call or takes it',
  async ({ phone, newPhone, standIn }) => {
    const sunita = await newPhone()
    await signInToCall(phone, standIn, OWNER)
    await signInToCall(sunita, standIn, SUNITA)
    // Hidden before the call is made, so that the call has to show itself as a notification.
    await toBackground(sunita)
    await callSunita(phone)
    await expect.poll(() => shown(sunita)).toEqual(['Ramesh Agarwal: Incoming call'])
    // Refusing must reach the caller, and her own screen must not go on ringing.
    await tap(sunita, 'Ramesh Agarwal', 'decline')
    await expect(phone.get('v2-call-status')).toHaveText('Call ended')
    await expect(sunita.get('v2-call-accept')).toBeHidden()

    // With the app closed nobody but the push service reaches it.
    await sunita.open('/icon-192.png')
    const call = await standIn.call('POST /standin/call', { from: MANAGER, to: SUNITA })
    await arrive(sunita, { data: { kind: 'incoming_call', ...call } })
    await expect.poll(() => shown(sunita)).toContain('Vikram Rao: Incoming call')
    await tap(sunita, 'Vikram Rao', 'accept')
    await sunita.open()
    // It stays at connecting because no phone is there for the manager. That the call was taken is
    // seen from its state on the server.
    await expect(sunita.get('v2-call-status')).toHaveText('Connecting…')
    await expect.poll(async () => (await standIn.call('GET /standin/world')).calls[0].status).toBe('answered')
    // The other side hangs up, and she has to land in the app itself, although she came in through
    // a notification.
    await standIn.call('POST /standin/call', { end: 'ended' })
    await expect(sunita.get('v2-calls')).toBeVisible()
  },
)

road('who may not use the microphone reads why, and keeps nobody waiting', async ({ phone, newPhone, standIn }) => {
  const sunita = await newPhone()
  // A plain sign-in, without watchCalls: this phone has no leave to use the microphone. Its tracks
  // aren't noted either, so listening can be asked of Sunita's phone alone.
  await phone.signIn(OWNER)
  await signInToCall(sunita, standIn, SUNITA)
  await callSunita(phone)
  await expect(phone.get('v2-call-status')).toHaveText('Allow the microphone to make calls.')
  // The reason is shown first, then the call screen gives way to the list by itself.
  await expect(phone.get('v2-calls-list')).toBeVisible()

  // The other way round, from their own chat.
  await sunita.get('v2-new-chat').tap()
  await sunita.get('v2-new-chat-search').fill('Ramesh')
  await sunita.page.locator('[data-testid^="v2-new-chat-person-"]').tap()
  await expect(sunita.get('v2-dm-video-call')).toBeVisible()
  await sunita.get('v2-dm-voice-call').tap()
  await phone.get('v2-call-accept').tap()
  await expect(phone.get('v2-call-status')).toHaveText('Allow the microphone to make calls.')
  // Taking the call fails on the other phone, and the caller must learn of it instead of waiting
  // on.
  await expect(sunita.get('v2-call-status')).toHaveText('Call ended')
  // Asked once, without polling: when the end is shown, her microphone must already be off.
  expect(await listening(sunita)).toBe(0)
  await expect(phone.page.locator('[data-testid^="v2-call-row-"]').first()).toContainText('Sunita Agarwal')
})

road('a sign-out ends the call, and the phone rings for its next user only', async ({ phone, standIn }) => {
  await signInToCall(phone, standIn, SUNITA)
  const call = (from: string, to: string) => standIn.call('POST /standin/call', { from, to })
  await call(MANAGER, SUNITA)
  await phone.get('v2-call-accept').tap()
  // Exactly one track, the microphone of a voice call. Without this, the 0 after the sign-out
  // could be true from the start.
  await expect.poll(() => listening(phone)).toBe(1)
  await standIn.call('POST /standin/push', { phone: SUNITA, title: 'Stock', data: { type: 'low_stock' } })
  await expect.poll(() => shown(phone)).toContain('Stock: ')
  await tap(phone, 'Stock')
  await expect(phone.get('v2-call-strip')).toBeVisible()
  await phone.signOut()
  await expect.poll(() => listening(phone)).toBe(0)
  // Hanging up on the phone isn't enough; the server must know the end too, or the other side
  // would be left in the call.
  await expect.poll(async () => (await standIn.call('GET /standin/world')).calls[0].ended_at).toBeTruthy()

  await signInReached(phone, standIn, SALESMAN)
  // Who rang first would be seen first.
  await call(MANAGER, SUNITA)
  // The call for Sunita was made just before this one. If the phone still rang for her, the dialog
  // would name Vikram Rao instead of the owner.
  await call(OWNER, SALESMAN)
  await expect(phone.page.getByRole('dialog').last()).toContainText('Ramesh Agarwal')
})

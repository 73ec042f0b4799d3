/*
 * Checks the support chat against a simulated server, clock and phone, along with the readers of
 * attachments and signals. helped signs a user in and hands out the controls; a test then starts a
 * session, lets the agent act or breaks the network, moves the clock by hand, and compares what
 * the service shows with what the server holds. Waits are steps of the test clock, so their
 * lengths follow from the pauses and limits in the code.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testScreenPicture } from '#platform/screenPicture/testScreenPicture.ts'
import { fullUrl, readSupportAttachment, supportAttachmentJson } from './SupportAttachment.ts'
import { SupportService } from './SupportService.ts'
import { readSupportSignal } from './supportSignals.ts'

const SALESMAN = '9000000006'
const SESSIONS = '/api/support/sessions'

async function helped() {
  const [screenPicture, lifecycle] = [testScreenPicture(), testLifecycle()]
  const connectivity = testConnectivity()
  const phone = testApp({ screenPicture, lifecycle, connectivity })
  await signIn(phone, SALESMAN)
  const support = phone.app.get(SupportService)
  const agent = async (what: string, more: object = {}) => {
    await phone.order('agent', { phone: SALESMAN, do: what, ...more })
    await phone.clock.move(0)
  }
  // biome-ignore lint/suspicious/noExplicitAny: as JSON
  const held = (): any[] => phone.world.holds().support_sessions as any[]
  const start = async () => {
    const starting = support.startSession()
    // Awaiting first would hang, as the retries wait for this clock. Three tries have two pauses
    // of a second between them, so 5000 ms is enough.
    await phone.clock.move(5000)
    return starting
  }
  const said = () => support.messages.map(({ text, isWaiting }) => (isWaiting ? `${text} (not sent)` : text))
  return { ...phone, ...screenPicture, lifecycle, connectivity, support, agent, held, start, said }
}

// The extension counts in capitals too, a size in text is read as a number, and 20.5 is dropped as
// no whole number.
test.each([
  [{ url: '/files/Page.PNG' }, { url: '/files/Page.PNG', name: 'file', isImage: true, mime: '', size: undefined }],
  [
    { url: 'a.pdf', name: 'Bill', kind: 'file', mime: 'application/pdf', size: '2048' },
    { url: 'a.pdf', name: 'Bill', isImage: false, mime: 'application/pdf', size: 2048 },
  ],
  [
    { url: 'a', mime: 'image/heic', size: 20.5 },
    { url: 'a', name: 'file', isImage: true, mime: 'image/heic', size: undefined },
  ],
])('an attachment is read from %o', (json, attachment) => {
  expect(readSupportAttachment(new JsonFields(json))).toEqual(attachment)
  // An unknown size is left out of the JSON rather than sent empty.
  expect('size' in supportAttachmentJson(attachment)).toBe(attachment.size !== undefined)
})

// A path gets the server in front with or without a leading slash; a full address stays as it is.
test.each([
  ['', ''],
  ['https://files.example/a.png', 'https://files.example/a.png'],
  ['/a.png', 'http://shop/a.png'],
  ['a.png', 'http://shop/a.png'],
])('the attachment “%s” lies at “%s”', (url, full) => {
  expect(fullUrl('http://shop', { url, name: '', isImage: true, mime: '', size: undefined })).toBe(full)
})

// Durations are held between 120 and 800 ms; zero, a text or nothing gives 300.
test.each([
  [50, 120],
  [5000, 800],
  [0, 300],
  ['400', 300],
  [undefined, 300],
])('a swipe of %o ms takes %i', (ms, taken) => {
  // y1 is beyond the edge and becomes 1. x2 and y2 are missing, so the swipe ends where it begins.
  const signal = readSupportSignal(JSON.stringify({ type: 'control_swipe', data: { x1: 0.2, y1: 4, ms } }))
  expect(signal).toEqual({ type: 'control_swipe', from: { x: 0.2, y: 1 }, to: { x: 0.2, y: 1 }, ms: taken })
})

// A 503 or a cut connection is tried again, a 400 isn't. A 201 whose body holds no session counts
// as network, since the server didn't refuse.
test.each([
  [{ status: 503 }, 'ok', 2],
  [{ status: 503, times: 3 }, 'server', 3],
  [{ status: 400, times: 3 }, 'server', 1],
  [{ cut: true }, 'ok', 2],
  [{ status: 201, times: 3 }, 'network', 3],
])('a start that meets %o ends as “%s” after %i tries', async (fault, result, tries) => {
  const { order, start, sent, held, support } = await helped()
  await order('fail', { path: SESSIONS, ...fault })
  expect(await start()).toBe(result)
  expect(sent.filter((call) => call.endsWith(SESSIONS))).toHaveLength(tries)
  expect(held().filter(({ is_open }) => is_open)).toHaveLength(result === 'ok' ? 1 : 0)
  expect(support.session !== undefined).toBe(result === 'ok')
})

test('the agent sees the screen only while he may, the app is open and the line stands', async () => {
  const { clock, start, held, support, lifecycle, screen, order } = await helped()
  await start()
  await clock.move(3000)
  expect(held()[0]).toMatchObject({ frames: 0, consent: { screen: false } })
  support.setConsent({ screen: true, control: true })
  await clock.move(360)
  expect(held()[0]).toMatchObject({ frames: 1, frame_size: 1, consent: { screen: true, control: true } })

  // What looks the same isn't drawn again, and a finger isn't held up.
  screen.hasChanged = false
  // Two more pictures go out after 700 ms, but drawn stays at 1: the old one is sent again.
  await clock.move(700)
  expect([held()[0].frames, screen.drawn]).toEqual([3, 1])
  Object.assign(screen, { hasChanged: true, isTouched: true })
  await clock.move(700)
  expect(screen.drawn).toBe(1)
  screen.isTouched = false

  // True if no picture arrives within 900 ms, which is less than the first reconnect pause of 1
  // second.
  const still = async () => {
    const { frames } = held()[0]
    await clock.move(900)
    return held()[0].frames === frames
  }
  lifecycle.become('hidden')
  expect([await still(), screen.watchers]).toEqual([true, 0])
  lifecycle.become('front')
  expect(await still()).toBe(false)
  await order('sockets/close', {})
  await clock.move(0)
  expect(await still()).toBe(true)
  // Passes that pause, so the line is back and sharing goes on without a new consent.
  await clock.move(1000)
  expect(await still()).toBe(false)
  // Taken back while the line is down, it is off on the server, too.
  await order('sockets/close', {})
  support.setConsent({ screen: false, control: support.controlConsent })
  expect([await still(), support.controlConsent]).toEqual([true, false])
  await clock.move(1000)
  expect(held()[0].consent).toEqual({ screen: false, control: false })
})

test('a phone that can’t draw its screen tries less often, gives up, and begins anew when allowed again', async () => {
  const { clock, start, support, screen, said, held } = await helped()
  await start()
  screen.isBroken = true
  support.setConsent({ screen: true, control: false })
  // Five waits of 350 ms and nine of 1200 ms make 12550 ms, at which nothing is said yet; one more
  // of 1200 ms brings the note.
  await clock.move(5 * 350 + 9 * 1200)
  expect(said()).toEqual([])
  await clock.move(1200)
  expect(said()).toEqual(["Screen sharing isn't supported on this device — the agent can still chat with you"])
  screen.isBroken = false
  // A mended screen alone changes nothing: the phone has stopped trying.
  await clock.move(5000)
  expect([said().length, held()[0].frames]).toEqual([1, 0])
  // The same consent once more is enough, because setConsent calls startAnew whenever the screen
  // is allowed.
  support.setConsent({ screen: true, control: false })
  await clock.move(750)
  expect(held()[0].frames).toBe(2)
})

test('what is written without a line says so, and arrives once and in order', async () => {
  const { clock, start, support, order, said, held } = await helped()
  await start()
  support.sendChat('The page is gone')
  await clock.move(0)
  // Five attempts to reconnect fail, so the sixth is the first to succeed.
  await order('fail', { path: '/support/ws', times: 5 })
  await order('sockets/close', {})
  await clock.move(0)
  for (const text of ['  ', 'First', 'Second']) support.sendChat(text)
  expect(said()).toEqual(['The page is gone', 'First (not sent)', 'Second (not sent)'])
  await clock.move(29_000)
  expect([support.connected, support.stillReconnecting]).toEqual([false, false])
  await clock.move(1000)
  expect(support.stillReconnecting).toBe(true)
  // After 1, 2, 4, 8, 10 and 10 seconds.
  await clock.move(4900)
  // The pauses add up to 35 seconds. 34.9 have passed here, and 35.1 after the next step.
  expect(support.connected).toBe(false)
  await clock.move(200)
  expect([support.connected, support.stillReconnecting]).toEqual([true, false])
  expect(said()).toEqual(['The page is gone', 'First', 'Second'])
  expect(held()[0].lines.map(({ text }: { text: string }) => text)).toEqual(['The page is gone', 'First', 'Second'])
})

test('an agent points and scrolls only when he may, and asks for it once it isn’t so', async () => {
  const { clock, start, support, agent, said } = await helped()
  const swipes: unknown[] = []
  // Keeps the two points and the time; the fourth argument is a function and can't be compared.
  support.hand = { swipe: (...swipe) => void swipes.push(swipe.slice(0, 3)), back: () => false }
  await start()
  await agent('join')
  await agent('tap', { x: 0.25, y: 0.5 })
  await agent('swipe', { y1: 0.8, y2: 0.2 })
  expect([support.pointer.at, swipes]).toEqual([undefined, []])
  await agent('request')
  expect([support.controlRequested, support.agentName]).toEqual([true, 'Neha'])
  support.allowControl()
  expect([support.screenConsent, support.controlConsent, support.controlRequested]).toEqual([true, true, false])
  await agent('tap', { x: 0.25, y: 0.5 })
  expect(support.pointer.at).toEqual({ x: 0.25, y: 0.5 })
  await clock.move(2000)
  await agent('swipe', { y1: 0.8, y2: 0.2, ms: 200 })
  expect(swipes).toEqual([[{ x: 0.5, y: 0.8 }, { x: 0.5, y: 0.2 }, 200]])
  // 2900 ms after the swipe and 4900 after the tap it still shows, since the swipe began the 3000
  // ms anew.
  await clock.move(2900)
  expect(support.pointer.at).toEqual({ x: 0.5, y: 0.2 })
  await clock.move(200)
  expect(support.pointer.at).toBeUndefined()
  // Neither adds a line: control is allowed already, and this hand's back gives false.
  await agent('request')
  await agent('back')
  expect(said()).toEqual(['Neha joined', 'Agent is requesting remote control'])
})

test.each([true, false])('an end by the agent is answered by nothing (with a line: %s)', async (hasLine) => {
  const { start, support, agent, sent, said, order, clock } = await helped()
  await start()
  if (!hasLine) await order('sockets/close', {})
  await agent('end')
  // Without a line the end is learned after the first reconnect pause of 1 second.
  await clock.move(1000)
  expect([support.ended, support.session, said()]).toEqual([true, undefined, ['Session ended']])
  expect(sent.filter((call) => call.endsWith('/end'))).toEqual([])
  await start()
  expect([support.ended, said()]).toEqual([false, []])
})

test('a sign-out ends the session on both sides, also without a line, and leaves nothing for the next user', async () => {
  const { app, world, start, support, agent, held, clock, order, screen } = await helped()
  for (const hasLine of [true, false]) {
    // The round before has left another user signed in.
    await signIn({ app, world }, SALESMAN)
    await start()
    await agent('join')
    support.setConsent({ screen: true, control: false })
    await clock.move(400)
    if (!hasLine) {
      await order('sockets/close', {})
      await clock.move(0)
    }
    await app.session.clearSession()
    await settle()
    // Also closed when the line is down, as the end goes by request with the credentials kept in
    // the session.
    expect(held().at(-1).is_open).toBe(false)
    const { frames } = held().at(-1)
    await signIn({ app, world }, '9000000003')
    await clock.move(5000)
    expect([held().at(-1).frames, screen.watchers]).toEqual([frames, 0])
    expect([support.session, support.ended, support.messages]).toEqual([undefined, false, []])
  }
})

test.each(['his own', 'a sign-out'])('an end without a network, %s, is told when that is back', async (by) => {
  const { app, start, support, held, connectivity, clock } = await helped()
  await start()
  connectivity.become('none')
  if (by === 'his own') support.endSession()
  else await app.session.clearSession()
  // Longer than the 8 seconds the end request waits, so it has failed and is kept for later.
  await clock.move(10_000)
  await settle()
  expect([support.session, held()[0].is_open]).toEqual([undefined, true])
  connectivity.become('mobile')
  await settle()
  expect(held()[0].is_open).toBe(false)
})

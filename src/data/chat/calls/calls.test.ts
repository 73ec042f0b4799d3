/*
 * Plays whole calls between phones that share one test clock and one test world, so what one app
 * does shows at the other. Most tests start a call without waiting for it, let it run with
 * `clock.move`, and then compare phases, end reasons and open tracks on both sides. `phones` sets
 * up signed-in apps, and `talking` goes on from there to a call that two people have taken. The
 * last tests need no second phone: they check which host a call's line goes to, how offers are
 * kept apart, and how addresses and signals are read.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { testCalls } from '#platform/calls/testCalls.ts'
import type { Sockets } from '#platform/sockets/Sockets.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { CALL_HOST, pushBox } from '../push/pushBox.ts'
import { CallApi } from './CallApi.ts'
import { CallLines } from './CallLines.ts'
import { CallPresenceService } from './CallPresenceService.ts'
import { CallService } from './CallService.ts'
import { callDirection, readCallHistoryEntry } from './callRecords.ts'
import { hasActiveVideo, readCallSignal } from './callSignals.ts'
import { callSocketUri } from './callSocketUri.ts'
import { IncomingCalls } from './IncomingCalls.ts'

const [OWNER, SUNITA, MANAGER] = ['9000000001', '9000000002', '9000000003']

/** Phones of one firm, each with its person signed in and reached. */
async function phones(...numbers: string[]) {
  const first = testApp()
  const { world, clock, order } = first
  const all = await Promise.all(
    numbers.map(async (number) => {
      // Each phone has a microphone, camera and ringer of its own, so one can be refused without
      // touching the others; clock, fetch and sockets are shared.
      const media = testCalls()
      const platform = { clock, calls: media, fetch: world.fetch, sockets: world.sockets }
      const app = new App(testPlatform(platform))
      await signIn({ app, world }, number)
      const calls = app.get(CallService)
      app.get(CallPresenceService).startPresence()
      const incoming = app.get(IncomingCalls)
      const id = app.session.getUserId()!
      return { app, media, calls, incoming, id, phase: () => calls.session.phase, why: () => calls.session.endReason }
    }),
  )
  // Lets the presence lines that were just started connect, as no call is heard without them.
  await clock.move(0)
  return { all, clock, order, world }
}
/**
 * A phone that never opened a track counts as silent too, since `every` holds for an empty list.
 */
const isSilent = ({ media }: { media: ReturnType<typeof testCalls> }) =>
  !media.isRinging && media.tracks.every(({ isStopped }) => isStopped)

async function talking() {
  const { all, ...rest } = await phones(OWNER, SUNITA)
  const [owner, sunita] = all as [(typeof all)[0], (typeof all)[0]]
  const started = owner.calls.startCall({ calleeId: sunita.id, peerName: '' })
  await rest.clock.move(1)
  // Not awaited: the answer needs the clock to move on, which happens below.
  void sunita.incoming.accept(sunita.incoming.ringing!)
  await started
  await rest.clock.move(1)
  return { owner, sunita, ...rest }
}

test('two people talk, one shows his camera, then the other, and the end leaves nothing open', async () => {
  const { owner, sunita, clock } = await talking()
  // `startCall` was given "" as the name, so the one seen here came with the server's answer to
  // it.
  expect([owner.phase(), sunita.phase(), owner.calls.session.peerName]).toEqual(['active', 'active', 'Sunita Agarwal'])
  expect(sunita.incoming.ringing).toBeUndefined()
  await clock.move(65_000)
  // The seconds come from the clock's difference to the start, not from counting ticks: 65,000 ms
  // make 65.
  expect(owner.calls.elapsedSeconds).toBe(65)
  // The call that runs is left alone, because `isLive` is asked before anything is begun.
  expect(await owner.calls.startCall({ calleeId: sunita.id, peerName: '' })).toBe(false)

  // Who was called can only ask for room, and may be refused when it is there.
  sunita.media.allowed.camera = false
  await sunita.calls.setCameraOn(true)
  await clock.move(1)
  // A refusal can be reported by `setCameraOn` itself or through `onNoCamera`. It must count once,
  // not once for each way.
  expect([sunita.calls.cameraFailures, sunita.calls.session.cameraOn]).toEqual([1, false])
  sunita.media.allowed.camera = true
  expect(await sunita.calls.setCameraOn(true)).toBe(true)
  await clock.move(1)
  expect([sunita.calls.session.cameraOn, owner.calls.session.remoteCameraOn]).toEqual([true, true])
  expect(await owner.calls.setCameraOn(true)).toBe(true)
  await clock.move(1)
  // Kept to compare: once pictures are agreed on, turning the camera off and on again must not
  // need another offer.
  const offers = owner.media.peers[0]!.offers
  await owner.calls.setCameraOn(false)
  await owner.calls.setCameraOn(true)
  await clock.move(1)
  expect([owner.media.peers[0]!.offers, sunita.calls.session.remoteCameraOn]).toEqual([offers, true])
  expect(owner.media.peers[0]!.candidates.every(({ candidate }) => candidate)).toBe(true)

  owner.calls.toggleMute()
  // The first track is the microphone, opened before anything else in a call. Muting disables it
  // and doesn't stop it, so it can be turned on again.
  expect(owner.media.tracks[0]!.enabled).toBe(false)
  owner.media.peers[0]!.become('disconnected')
  expect(owner.calls.session.reconnecting).toBe(true)
  // `activate` finds the phase already active and only clears `reconnecting`, so the seconds
  // aren't begun anew.
  owner.media.peers[0]!.become('connected')
  expect(owner.calls.session.reconnecting).toBe(false)

  owner.calls.hangUp()
  await clock.move(1)
  // The one who hangs up keeps his own reason, while the other shows what `call_end` gave him.
  expect([owner.why(), sunita.why(), isSilent(owner), isSilent(sunita)]).toEqual(['hangup', 'ended', true, true])
})

test('who gives up before the server has answered leaves nobody ringing', async () => {
  const { all, clock, order } = await phones(OWNER, SUNITA)
  const [owner, sunita] = all as [(typeof all)[0], (typeof all)[0]]
  // Only the answer is late: the server has the call at once, and so the other phone rings after
  // 1000 ms already.
  await order('delay', { path: '/api/calls/initiate', ms: 3000 })
  const started = owner.calls.startCall({ calleeId: sunita.id, peerName: '' })
  await clock.move(1000)
  expect(sunita.media.isRinging).toBe(true)
  owner.calls.hangUp()
  // At the hang-up there was neither a line nor a key to end the call with. The answer comes at
  // 3000 ms, `startCall` sees that its call is gone, and gives it up then; 3500 ms have passed
  // here.
  await clock.move(2500)
  expect([await started, sunita.media.isRinging, isSilent(owner)]).toEqual([false, false, true])
  await clock.move(1000)

  // The next one rings, whatever is still told of the first.
  void owner.calls.startCall({ calleeId: sunita.id, peerName: '' })
  await clock.move(1)
  // An id that isn't on offer is only noted as over, and the offer that rings stays.
  sunita.incoming.dismiss('the first one')
  expect(sunita.media.isRinging).toBe(true)
})

test('a call whose answer is lost ends by itself within 15 seconds, and the next one goes through', async () => {
  const { all, clock, order } = await phones(OWNER, SUNITA)
  const [owner, sunita] = all as [(typeof all)[0], (typeof all)[0]]
  // The server gets the request and its answer is lost, so the caller fails with "network" while
  // the other phone rings.
  await order('fail', { path: '/api/calls/initiate', cut: true })
  expect(await owner.calls.startCall({ calleeId: sunita.id, peerName: '' })).toBe(false)
  expect([owner.why(), sunita.media.isRinging]).toEqual(['network', true])
  // The caller never learned the call's id and can't end it. The phone's own limit, `RING_MS`, is
  // 76 seconds, so the end seen here comes from the server.
  await clock.move(15_000)
  expect(sunita.media.isRinging).toBe(false)
  void owner.calls.startCall({ calleeId: sunita.id, peerName: '' })
  await clock.move(1)
  expect(sunita.media.isRinging).toBe(true)
})

test('each end is told to both', async () => {
  const { all, clock, order } = await phones(OWNER, SUNITA, MANAGER)
  const [owner, sunita, manager] = all as [(typeof all)[0], (typeof all)[0], (typeof all)[0]]
  // Works straight after an ended call, without `reset`: `startCall` asks only whether one is
  // live. When the call never got out, what it returns is undefined despite the `!`.
  const ring = async (from = owner) => {
    void from.calls.startCall({ calleeId: sunita.id, peerName: '' })
    await clock.move(1)
    return sunita.incoming.ringing!
  }
  // The microphone is asked for before the server is, so a refusal here means that the other phone
  // never rings.
  owner.media.allowed.microphone = false
  await ring()
  expect([owner.why(), sunita.media.isRinging]).toEqual(['mic_denied', false])
  owner.media.allowed.microphone = true

  // The one called has no line yet when his microphone is refused. The offer is his key, and
  // giving it up as the callee tells the caller "declined".
  sunita.media.allowed.microphone = false
  void sunita.incoming.accept(await ring())
  await clock.move(300)
  expect([sunita.why(), owner.why()]).toEqual(['mic_denied', 'declined'])
  sunita.media.allowed.microphone = true

  const { microphone } = sunita.media
  // Makes the microphone take 5 seconds, so that the hang-up falls into the wait for it.
  sunita.media.microphone = () => clock.wait(5000).then(() => microphone())
  void sunita.incoming.accept(await ring())
  sunita.calls.hangUp()
  await clock.move(300)
  expect(owner.why()).toBe('declined')
  // The microphone comes after the call has ended, and must be closed again although nobody waits
  // for it any more.
  await clock.move(5000)
  expect(isSilent(sunita)).toBe(true)
  sunita.media.microphone = microphone

  await ring()
  // The first call still rings at her phone, so the server refuses the second one.
  await ring(manager)
  expect(manager.why()).toBe('busy')
  // Below the 76 seconds after which the phone itself would decline, so "no_answer" is the
  // server's word.
  await clock.move(60_000)
  expect([owner.why(), sunita.media.isRinging]).toEqual(['no_answer', false])

  void sunita.incoming.accept(await ring())
  await clock.move(1)
  // Cuts the sockets under both phones: each ends the call by itself when its line closes, without
  // word from the other.
  await order('sockets/close', {})
  await clock.move(1)
  expect([owner.why(), sunita.why(), isSilent(owner), isSilent(sunita)]).toEqual([
    'connection_lost',
    'connection_lost',
    true,
    true,
  ])
  const { calls } = await sunita.app.get(CallApi).history(20)
  // The newest start comes first: the busy call began after the one nobody took, though it ended
  // sooner. "declined" isn't among the statuses that count as missed, so that call is incoming.
  const seen = calls.slice(0, 4).map((call) => [call.status, callDirection(call, sunita.id)])
  expect(seen).toEqual([
    ['answered', 'incoming'],
    ['busy', 'missed'],
    ['missed', 'missed'],
    ['declined', 'incoming'],
  ])
})

test('of two who call each other at once, one gets through', async () => {
  const { all, clock } = await phones(OWNER, SUNITA)
  const [owner, sunita] = all as [(typeof all)[0], (typeof all)[0]]
  void owner.calls.startCall({ calleeId: sunita.id, peerName: '' })
  void sunita.calls.startCall({ calleeId: owner.id, peerName: '' })
  await clock.move(1)
  // Which of the two the server hears first isn't fixed here, so the test takes whoever still
  // rings as the first.
  const [first, second] = owner.phase() === 'ringing' ? [owner, sunita] : [sunita, owner]
  // The offer had reached the second phone during its own attempt, but `ringing` hides offers
  // while a call is live. Once that attempt fails as busy, it rings.
  expect([first.phase(), second.why(), second.media.isRinging]).toEqual(['ringing', 'busy', true])
  void second.incoming.accept(second.incoming.ringing!)
  await clock.move(1)
  expect([first.phase(), second.phase()]).toEqual(['active', 'active'])
})

test('nobody sees the people of another firm', async () => {
  const { all } = await phones(OWNER, '9000000010')
  const found = await Promise.all(all.map(({ app }) => app.get(CallApi).directory()))
  // Both counts depend on the people whom the test world begins with.
  expect(found.map(({ length }) => length)).toEqual([9, 0])
})

test('a sign-out ends the call for both, and the phone rings for its next user only', async () => {
  const { owner, sunita, clock, world } = await talking()
  await owner.app.session.clearSession()
  await clock.move(1)
  // The owner is idle and not ended, because a change of session also clears away the ended call.
  expect([owner.phase(), sunita.phase(), isSilent(owner)]).toEqual(['idle', 'ended', true])
  await signIn({ app: owner.app, world }, MANAGER)
  // The sign-out closed the presence line, and without a new one the silence below would prove
  // nothing.
  owner.app.get(CallPresenceService).startPresence()
  await clock.move(1)
  // `owner.id` was read at the first sign-in, so this still calls the person who has left the
  // phone.
  await sunita.calls.startCall({ calleeId: owner.id, peerName: '' })
  await clock.move(1)
  expect(owner.media.isRinging).toBe(false)
})

test('a call is led to the host that the server itself has named, and to none that only a push names', async () => {
  const opened: string[] = []
  const made = testApp()
  const sockets: Sockets = {
    open: (address, listener) => {
      // Notes the host of each socket before opening it, so the tests below can tell where a line
      // was led.
      opened.push(new URL(address).host)
      return made.world.sockets.open(address, listener)
    },
  }
  const fetch: typeof made.platform.fetch = async (...asked) => {
    const answer = await made.platform.fetch(...asked)
    if (!asked[0].url.endsWith('/initiate')) return answer
    // Only the answer that begins a call names another host; all others pass unchanged.
    return Response.json({ ...(await answer.json()), ws_url: 'wss://calls.example/calls/ws' }, { status: 201 })
  }
  const phone = { ...made.platform, sockets, fetch }
  const app = new App(phone)
  await signIn({ app, world: made.world }, OWNER)
  const lines = app.get(CallLines)
  const pushed = { callId: 'c', roomToken: undefined, wsUrl: 'wss://calls.example/calls/ws' }
  // Nothing from the server has named this host yet, so the line goes to the server's own,
  // localhost.
  await lines.open(pushed, 'callee', () => true, {})
  expect(opened.every((host) => host === 'localhost')).toBe(true)

  const callee = made.world.get(People).known(SUNITA)
  void app.get(CallService).startCall({ calleeId: callee.id, peerName: '' })
  await settle()
  expect(opened.at(-1)).toBe('calls.example')
  // A push wakes the phone, and what was said before still holds.
  const woken = new App(phone)
  await woken.session.isAuthenticated()
  await woken.get(CallLines).open(pushed, 'callee', () => true, {})
  await woken.get(CallLines).open({ ...pushed, wsUrl: 'wss://b.example/ws' }, 'callee', () => false, {})
  expect(opened.slice(-2)).toEqual(['calls.example', 'localhost'])

  // Whoever had the phone before can write what he likes, and would get the next one's token.
  const box = pushBox(phone.boxes)
  const named = String(await box.get(CALL_HOST))
  expect(named).toContain('wss://calls.example')
  await woken.session.clearSession()
  // Four rounds: an app begun anew and one that has lived through it all, each with the stored
  // text as it was and with the bare host. None may carry over to the next user.
  for (const next of [new App(phone), app]) {
    for (const written of [named, 'wss://calls.example']) {
      await box.put(CALL_HOST, written)
      await signIn({ app: next, world: made.world }, MANAGER)
      await next.get(CallLines).open(pushed, 'callee', () => false, {})
      expect(opened.at(-1)).toBe('localhost')
    }
  }
})

test('one call is one offer, however it came, and what is over stays over', async () => {
  const { all } = await phones(SUNITA)
  const [sunita] = all as [(typeof all)[0]]
  const { incoming } = sunita
  const offer = (callId: string) => ({
    callId,
    callerName: '',
    callerId: undefined,
    roomToken: undefined,
    wsUrl: undefined,
    type: 'internal',
  })
  // The second "a" is known already, and the offer with an empty id could never be dismissed by
  // name, so two are left.
  for (const id of ['a', 'a', 'b', '']) incoming.ring(offer(id))
  expect(incoming.offers.map(({ callId }) => callId)).toEqual(['a', 'b'])
  incoming.dismiss('a')
  incoming.ring(offer('a'))
  expect(incoming.offers.map(({ callId }) => callId)).toEqual(['b'])
  // An empty id stands for all of them, here the "b" that is left.
  incoming.dismiss('')
  expect(sunita.media.isRinging).toBe(false)
})

test('the address of a call, and what is said on its line', () => {
  const me = { serverUrl: 'https://a.example', callHost: 'wss://calls.example', token: 'a+b/c', deviceId: 'dev 1' }
  const key = { callId: 'c', roomToken: undefined, wsUrl: undefined }
  // The token's "+" and "/" and the space in the device id must be escaped, or the server would
  // read other values.
  const end = 'call_id=c&token=a%2Bb%2Fc&role=callee&device_id=dev%201'
  expect(callSocketUri(key, 'callee', me)).toBe(`wss://a.example/calls/ws?${end}`)
  // This address has a query already, so the rest is joined with "&" and not with a second "?".
  const elsewhere = { ...key, wsUrl: 'wss://a.example/x?y=1', roomToken: 'r&' }
  expect(callSocketUri(elsewhere, 'callee', me)).toBe(`wss://a.example/x?y=1&${end}&room_token=r%26`)
  const onItsOwnHost = { ...key, wsUrl: 'wss://calls.example/ws' }
  expect(callSocketUri(onItsOwnHost, 'callee', me)).toBe(`wss://calls.example/ws?${end}`)
  // Another host; the right host without encryption; the right name used only as a user name
  // before "@"; and no scheme, which can't be parsed. Each falls back to the server's own address.
  for (const wsUrl of ['wss://b.example/calls/ws', 'ws://a.example/x', 'wss://a.example@b.example/x', '//b.example']) {
    expect(callSocketUri({ ...key, wsUrl }, 'callee', me)).toBe(`wss://a.example/calls/ws?${end}`)
  }

  expect(readCallSignal('{"type":"call_end"}')).toEqual({ type: 'call_end', reason: 'ended' })
  const nothing = ['no json', '[]', '{"type":"offer","sdp":1}', '{"type":"ice","candidate":null}', '{"type":"pong"}']
  expect(nothing.map(readCallSignal)).toEqual(nothing.map(() => undefined))
  // Port 0 marks pictures as refused, though the section is there. Lines may end with or without a
  // carriage return.
  expect(['m=audio 9\r\nm=video 0 x', 'm=audio 9\nm=video 9 x'].map(hasActiveVideo)).toEqual([false, true])
  // A number as id becomes text, and a date that can't be read becomes undefined instead of
  // failing the whole entry.
  const entry = readCallHistoryEntry(new JsonFields({ caller_id: 7, status: 'busy', started_at: 'never' }))
  expect([entry.callerId, entry.type, entry.startedAt, callDirection(entry, 'me')]).toEqual([
    '7',
    'internal',
    undefined,
    'missed',
  ])
})

/*
 * Checks which answered call notifications still lead into their call when a session starts. Each
 * row puts a tap into the push box, starts the calls and compares the id of the call then in
 * session.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { CallService } from '#data/chat/calls/CallService.ts'
import type { TappedCall } from '#data/chat/calls/callNotice.ts'
import { PUSH_OWNER, pushBox, TAPPED_CALL } from '#data/chat/push/pushBox.ts'
import { startCalls } from './startCalls.ts'

// The age is now minus `at`: about 1000 ms lies within RING_MS, 120000 ms is past it, and -3600000
// ms is below zero.
test.each([
  ['just now', -1000, 'c1'],
  ['two minutes ago', -120_000, undefined],
  // Nobody has tapped that: it lay there for whoever signs in next.
  ['in an hour', 3_600_000, undefined],
])('a call that was taken on its notification %s', async (_when, later, callId) => {
  const tools = testApp()
  const { app, clock } = tools
  await signIn(tools, '9000000003')
  const tapped: TappedCall = { data: { call_id: 'c1' }, isAccepted: true, at: clock.now().getTime() + later }
  await pushBox(app.platform.boxes).putAll({ [PUSH_OWNER]: app.session.owner, [TAPPED_CALL]: JSON.stringify(tapped) })
  void startCalls(app)
  await clock.move(1)
  expect(app.get(CallService).session.callId).toBe(callId)
})

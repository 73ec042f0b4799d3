/*
 * Checks which session counts as this phone, and what a refused or a lost sign-out leaves behind.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { SessionsState } from './SessionsState.ts'

test('all others are signed out, and this phone stays in, whatever id it has kept', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const state = new SessionsState(phone.app)
  await state.list.load()
  expect(state.current?.deviceId).toBe('dev_1_1')
  expect(state.others.map(({ deviceType, loginLocation }) => [deviceType, loginLocation])).toEqual([
    ['tablet', 'Bengaluru, Karnataka'],
    ['desktop', undefined],
  ])
  // No session has this id, so `current` falls back on the server's mark. Without that, all three
  // would count as others.
  await phone.app.session.saveSessionId('of another time')
  expect(state.others).toHaveLength(2)

  await phone.order('fail', { path: '/api/auth/sessions', method: 'DELETE', status: 400, body: { error: 'Not now' } })
  expect([await state.endOthers(), state.ending.error, state.others.length]).toEqual([undefined, 'Not now', 2])
  await phone.order('fail', { path: '/api/auth/sessions', method: 'DELETE', cut: true })
  // A lost answer still ends in true: the list is loaded again, and the missing session is the
  // proof.
  expect(await state.end(state.others[0]!)).toBe(true)
  expect(await state.endOthers()).toBe(true)
  expect([state.others, state.current?.deviceId]).toEqual([[], 'dev_1_1'])
})

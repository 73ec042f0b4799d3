/*
 * Checks how the lists of deposits are loaded and how a begun decision is held, with an owner
 * signed in to the test world. Time, the front or hidden state of the app and failing answers are
 * all steered by the tests, so nothing waits for a real clock.
 */
import { reaction } from 'mobx'
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { SubmissionsState } from './SubmissionsState.ts'

async function owner() {
  const lifecycle = testLifecycle()
  const phone = testApp({ lifecycle })
  await signIn(phone, '9000000001')
  const state = new SubmissionsState(phone.app, phone.world.get(Shops).all[0]!.id, true)
  // Counts the questions for lists and not the decisions, which are POSTs to the same path.
  const asked = () => phone.sent.filter((call) => call === 'GET /api/finance/cash/submissions').length
  return { ...phone, lifecycle, state, asked }
}

test('the lists load again every ten seconds, while somebody looks at them', async () => {
  const { state, clock, lifecycle, asked } = await owner()
  let isOnTop = true
  const stop = state.start(() => isOnTop)
  await clock.move(10_000)
  // A round asks for two lists: one round at the start and one after ten seconds.
  expect(asked()).toBe(4)
  isOnTop = false
  await clock.move(20_000)
  isOnTop = true
  lifecycle.become('hidden')
  await clock.move(20_000)
  // Forty seconds have passed, half of them covered by another page and half hidden, without a
  // single question.
  expect(asked()).toBe(4)
  lifecycle.become('front')
  await clock.move(10_000)
  stop()
  await clock.move(20_000)
  // One more round while in front, and none after `stop`.
  expect(asked()).toBe(6)
})

test('one’s own is counted and not offered; a filter asks the server', async () => {
  const { state, app } = await owner()
  await state.load()
  // Three wait, one of them handed in by this user, which leaves two to decide.
  expect([state.waiting.value?.length, state.othersWaiting?.length]).toEqual([3, 2])
  expect(state.othersWaiting?.map(({ createdById }) => createdById)).not.toContain(app.session.getUserId())
  state.show('approved')
  await state.load()
  expect(state.mine.value).toEqual([])
})

test('while nobody knows whether a deposit is approved, it can’t be rejected', async () => {
  const { state, app, order } = await owner()
  await state.load()
  const { id } = state.othersWaiting![0]!
  // Each call goes through `begin` again, so the second try takes up the decision that the first
  // one left open.
  const decide = () => app.get(DepositClient).decide(state.begin(id, 'approve').saving, { id, shopId: state.shopId })
  const shown: unknown[] = []
  const stop = reaction(
    () => state.begun(id)?.decision,
    (decision) => shown.push(decision),
    { fireImmediately: true },
  )
  const path = '/api/finance/cash/submissions'
  await order('fail', { path, method: 'POST', cut: true })
  // The list can't be asked either, so nothing can settle whether the cut POST has arrived.
  await order('fail', { path, method: 'GET', status: 400 })
  expect(await decide()).toBe('unknown')
  expect(shown).toEqual([undefined, 'approve'])
  // Asking to reject gives back the open approval instead of beginning a second decision.
  expect(state.begin(id, 'reject').decision).toBe('approve')
  stop()
  expect(await decide()).toBe('saved')
  // Once the answer is certain the id is free again.
  expect(state.begun(id)).toBeUndefined()
})

/*
 * Drives `PdfPolicy` against a test server, with a clock and a lifecycle moved by hand. Both tests
 * begin with a group as it was first read, change its rules on the server, and let a refresh, a
 * timer or the return to the front bring the change to the policy.
 */
import { expect, test, vi } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { PdfPolicy } from './PdfPolicy.ts'
import { salesGroup } from './testShop.ts'

const MINUTE = 60_000

async function policyOfGroup() {
  const lifecycle = testLifecycle()
  const tools = testApp({ lifecycle })
  await signIn(tools, '9000000003')
  const group = await salesGroup(tools.app)
  const change = (pdf_controls: object) => tools.order('group', { group_id: group.id, pdf_controls })
  return { ...tools, lifecycle, group, change }
}

test('PDFs end at the server’s hour, whatever the phone’s clock says, and after a long sleep too', async () => {
  const { app, clock, group, change } = await policyOfGroup()
  const policy = new PdfPolicy(app, group)
  const end = policy.start()
  expect(policy.allowed).toBe(true)
  const inThreeDays = clock.now().getTime() + 3 * 24 * 60 * MINUTE
  await change({ pdf_disabled_at: new Date(inThreeDays).toISOString() })
  await policy.refresh()
  // Three days are six sleeps of 12 hours, so the end is met only if `check` sets its timer anew
  // after each.
  await clock.move(3 * 24 * 60 * MINUTE - 1)
  expect(policy.allowed).toBe(true)
  await clock.move(1)
  expect(policy.allowed).toBe(false)
  end()

  const serverNow = new Date('2020-01-01T00:00:00Z')
  const pdfDisabledAt = new Date('2020-01-01T00:05:00Z')
  const ahead = new PdfPolicy(app, {
    ...group,
    pdfControls: { ...group.pdfControls!, revision: 9, serverNow, pdfDisabledAt },
  })
  expect(ahead.allowed).toBe(true)
  // `ahead` was never started and so has no timer: it must be checked by hand. The server's time
  // is then 00:05 exactly, and that moment already counts as ended.
  await clock.move(5 * MINUTE)
  ahead.check()
  expect(ahead.allowed).toBe(false)
})

test('a group’s rules are asked for again when the app comes back, and stay when nobody answers', async () => {
  const { app, group, change, lifecycle, order } = await policyOfGroup()
  const policy = new PdfPolicy(app, group)
  const end = policy.start()
  await policy.refresh()
  lifecycle.become('hidden')
  await change({ manual_pdf_allowed: false, processing_cards_allowed: false })
  lifecycle.become('front')
  // The return starts a refresh that nobody awaits, hence the waiting here.
  await vi.waitFor(() => expect(policy.allowed).toBe(false))
  // A list that says nothing of the cards doesn't bring them back.
  expect(new PdfPolicy(app, group).controls.processingCardsAllowed).toBe(false)
  // A failed call brings no value, and `ask` returns before it touches the controls.
  await order('fail', { path: '/api/chat/groups', times: 5, status: 500 })
  await policy.refresh()
  expect(policy.allowed).toBe(false)
  end()
})

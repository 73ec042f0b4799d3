/*
 * Runs the router, the session and the notification taps together against the browser's real
 * history, with a clock that the tests move by hand. Each test opens an app at an address, lets
 * the splash go, and then compares the router's location with the address bar. The router changes
 * its places at once but writes the history in a queue, so the tests wait for the two to agree.
 * The history and pageStack are shared by the tests, which is why what they change there is put
 * back.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { BackSteps } from '#kit/stack/BackSteps.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { BlockingScreen } from './BlockingScreen.ts'
import { leaveSplash } from './leaveSplash.ts'
import { NotificationNavigationService } from './NotificationNavigationService.ts'
import { Router } from './Router.ts'

const ID = '9f1b2c3d-0000-0000-0000-00000000000a'
/**
 * The session's expiry stands in the middle part as base64 JSON. Read as seconds, 4,000,000,000
 * falls in the year 2096, so the token doesn't run out during a test.
 */
const token = `head.${btoa(JSON.stringify({ exp: 4_000_000_000 }))}.proof`
const asha = { token, userId: 'u1', tenantId: 't1', userName: 'Asha Rao', email: '', role: 'manager' }
const ravi = { ...asha, userId: 'u2', userName: 'Ravi', role: 'salesman' }

/** The app as it opens at an address, with Asha signed in since yesterday. */
async function opened(address: string) {
  const before = location.href
  history.replaceState(null, '', address)
  const clock = testClock()
  const app = new App(testPlatform({ clock }))
  await app.session.saveSession(asha)
  const router = app.get(Router)
  const notifications = app.get(NotificationNavigationService)
  const stop = router.start()
  onTestFinished(() => {
    stop()
    history.replaceState(null, '', before)
  })
  // First what the router believes, then what the browser shows; a test that checked one alone
  // would miss a write that never came.
  const shown = () => [router.current.location, location.pathname + location.search]
  return { app, clock, router, notifications, shown }
}

test('the splash is seen for 800 ms, waits for an app that is blocked, and then gives way to the link', async () => {
  const { app, clock, router, shown } = await opened(`/chat?group=${ID}`)
  const blocking = app.get(BlockingScreen)
  // 100 ms count as gone already: 690 more make 790, ten short of 800. The next 100 pass the
  // limit, and from then on it is the blocking screen that holds the splash.
  const left = leaveSplash(app, 100)
  await clock.move(690)
  expect(router.path).toBe('/splash')
  blocking.show('Please wait')
  await clock.move(100)
  expect(router.path).toBe('/splash')
  blocking.show(undefined)
  await left
  await vi.waitFor(() => expect(shown()).toEqual([`/home?group=${ID}`, `/home?group=${ID}`]))
})

test('of taps that come too early the last one counts; it lies over the home, and Back leads there', async () => {
  const { app, clock, router, notifications, shown } = await opened('/')
  // On the splash isAtWork is false, so a tap is merely kept, and the second one overwrites the
  // first.
  notifications.handleTap({ type: 'sale' })
  notifications.handleTap({ type: 'cash_request' })
  const left = leaveSplash(app, 0)
  await clock.move(800)
  await left
  await vi.waitFor(() => expect(shown()).toEqual(['/finance/requests', '/finance/requests']))
  expect(router.places.map(({ location }) => location)).toEqual(['/home', '/finance/requests'])
  notifications.handleTap({ type: 'low_stock' })
  const places = () => router.places.map(({ location }) => location)
  // The home of depth 0 has left the places, because a path is there once. The new home lies at
  // depth 2, over the requests at depth 1.
  await vi.waitFor(() => expect(places()).toEqual(['/finance/requests', '/home?tab=stock']))
  router.back()
  await vi.waitFor(() => expect(shown()).toEqual(['/finance/requests', '/finance/requests']))
  // The first home is gone from the places but not from the browser's history. The step back
  // reports its address at depth 0, and the router builds the place from that.
  router.back()
  await vi.waitFor(() => expect(shown()).toEqual(['/home', '/home']))
})

test('a tapped notification asks before it closes what somebody is filling in', async () => {
  const { app, clock, router, notifications } = await opened('/')
  const left = leaveSplash(app, 0)
  await clock.move(800)
  await left
  const form = pageStack.add({ as: 'page', content: () => null })
  let amount = ''
  // The Work is made while the amount is empty, and the amount changes afterwards. In the other
  // order there would be no difference to ask about.
  form.works = [new Work(() => ({ amount }))]
  amount = '250'
  notifications.handleTap({ type: 'cash_request' })
  notifications.handleTap({ type: 'low_stock' })
  // Two are open: the form and the question over it. The taps that follow find isAsking set and
  // replace the waiting one without a second question.
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(2))
  notifications.handleTap({ type: 'sale' })
  await clock.move(0)
  expect(pageStack.open).toHaveLength(2)
  // A "no" drops the waiting tap too, so none of the three leads anywhere later.
  pageStack.close(pageStack.open[1]!, false)
  await clock.move(0)
  expect([router.path, form.isOpen]).toEqual(['/home', true])
  notifications.handleTap({ type: 'low_stock' })
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(2))
  notifications.handleTap({ type: 'cash_request' })
  // The question was raised by the low_stock tap, but the tap is read after the answer, so the
  // later cash_request wins.
  pageStack.close(pageStack.open[1]!, true)
  await vi.waitFor(() => expect([router.path, form.isOpen]).toEqual(['/finance/requests', false]))
})

test('another person gets none of the pages that were open', async () => {
  const { app, clock, router, shown } = await opened('/')
  const left = leaveSplash(app, 0)
  await clock.move(800)
  await left
  router.open('/v2/team')
  await app.session.saveSession(ravi)
  await vi.waitFor(() => expect(shown()).toEqual(['/home', '/home']))
  // The new generation cuts the places down to the current one, whose address is then resolved for
  // Ravi and ends at the home.
  expect(router.places).toHaveLength(1)
  await app.session.clearSession()
  await vi.waitFor(() => expect(shown()).toEqual(['/v2/login', '/v2/login']))
})

test('Back closes at once what a link has opened over the home in place of other pages, and follows no older link', async () => {
  const { app, clock, router, shown } = await opened('/home')
  const left = leaveSplash(app, 0)
  await clock.move(800)
  await left
  const steps = new BackSteps({ back: pageStack.back, left: pageStack.closeAll })
  pageStack.steps = steps
  onTestFinished(() => {
    pageStack.steps = undefined
    steps.stop()
  })
  const openPage = () => pageStack.add({ as: 'page', content: () => null })
  openPage()
  openPage()
  await vi.waitFor(() => expect(history.state.layers).toBe(2))
  // The path is the same, so the router closes both pages itself and replaces the address. The old
  // layers' steps must leave the history before that, or Back would walk through them: one layer
  // is expected next, not three.
  router.open(`/home?group=${ID}`)
  openPage()
  await vi.waitFor(() => expect([location.search, history.state.layers]).toEqual([`?group=${ID}`, 1]))
  history.back()
  await vi.waitFor(() => expect(history.state.layers).toBeUndefined())
  // Real time, not the test clock: a popstate that came late would have changed the address or the
  // layers by then.
  await new Promise((done) => setTimeout(done, 100))
  expect([pageStack.open, history.state.layers]).toEqual([[], undefined])
  expect(shown()).toEqual([`/home?group=${ID}`, `/home?group=${ID}`])
})

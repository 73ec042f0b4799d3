import { expect, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const SALESMAN = '9000000006'

interface Line {
  id: string
  tag: string
  message: string
  metadata?: { screen?: string; duration_ms?: number }
}

/**
 * Joins the batches in the order in which the world lists them, which the comparison of the faults
 * relies on.
 */
const received = async (standIn: StandIn): Promise<Line[]> =>
  (await standIn.call('GET /standin/world')).log_batches.flatMap(({ logs }: { logs: Line[] }) => logs)

road('what the app did without a network reaches support once, and tells of nobody', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  // Kept for the last check, where neither this code nor the salesman's number may turn up in any
  // line.
  const code = await phone.codeFor(SALESMAN)
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.open('/gallery.html?phone#Logs')
  await phone.page.getByText('Logging service initialized').waitFor()
  await phone.get('log-call').tap()
  await phone.page.getByText('GET /api/shops → 200').waitFor()
  await phone.offline()
  await phone.page.evaluate(() => {
    // Dispatching the event reaches the error handlers without a real throw. The numbers 1 to 120
    // later show whether a line was lost, doubled or moved.
    for (let n = 1; n <= 120; n++) dispatchEvent(new ErrorEvent('error', { message: `Fault ${n}` }))
  })
  await phone.get('log-count').tap()
  await expect(phone.get('log-count')).toHaveText(/^1[2-9]\d lines wait$/)
  // Leaves the page while still offline, so the waiting lines have to survive in storage.
  await phone.open()
  await phone.get('v2-setting-kholo').waitFor()
  await phone.offline(false)
  await phone.open()

  const faults = async () => (await received(standIn)).filter(({ tag }) => tag === 'Unhandled')
  // Waits for at least 120, as an exact number could be passed over between two looks. The
  // comparison after it is strict, so a doubled fault still fails.
  await expect.poll(async () => (await faults()).length).toBeGreaterThanOrEqual(120)
  expect((await faults()).map(({ message }) => message)).toEqual(
    Array.from({ length: 120 }, (_, n) => `Fault ${n + 1}`),
  )
  const lines = await received(standIn)
  expect(new Set(lines.map(({ id }) => id)).size).toBe(lines.length)
  const calls = lines.filter(({ tag }) => tag === 'API')
  // every is true for an empty list, so there must be calls before their metadata is judged.
  expect(calls).not.toEqual([])
  expect(calls.every(({ metadata }) => metadata?.screen && metadata.duration_ms !== undefined)).toBe(true)
  expect(JSON.stringify(lines)).not.toMatch(new RegExp(`${code}|${SALESMAN}|Bearer|eyJ`))
})

road('an error that nobody caught gives one line, with the database gone too', async ({ phone }) => {
  await phone.open('/gallery.html#Logs')
  const lines = phone.page.getByTestId('log-line').filter({ hasText: 'Thrown on purpose' })
  await phone.page.getByText('Logging service initialized').waitFor()
  await phone.get('log-throw').tap()
  // Given a list, toHaveText also demands that exactly one line matches.
  await expect(lines).toHaveText(['error [Unhandled] Error: Thrown on purpose'])
  await phone.get('log-close').tap()
  await phone.get('log-throw').tap()
  await expect(lines).toHaveCount(2)
  // Both throws were intended, so they are taken out of the phone's record. splice empties that
  // same array in place.
  phone.uncaught.splice(0)
})

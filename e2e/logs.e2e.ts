import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const SALESMAN = '9000000006'

interface Line {
  id: string
  tag: string
  message: string
  metadata?: { screen?: string; duration_ms?: number }
}

const received = async (standIn: StandIn): Promise<Line[]> =>
  (await standIn.call('GET /standin/world')).log_batches.flatMap(({ logs }: { logs: Line[] }) => logs)

road('what the app did without a network reaches support once, and tells of nobody', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  const code = await phone.codeFor(SALESMAN)
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.offline()
  const wander = async (times: number) => {
    for (let n = 0; n < times; n++) {
      await phone.get('v2-setting-kholo').tap()
      await phone.get('v2-setting-notifications').waitFor()
      await phone.page.goBack()
      await expect(phone.page.getByRole('dialog')).toHaveCount(0)
    }
  }
  await wander(60)
  await phone.open()
  await phone.get('v2-setting-kholo').waitFor()
  expect(await received(standIn)).toEqual([])
  await phone.offline(false)
  await expect
    .poll(async () => {
      await wander(1)
      return (await received(standIn)).filter(({ tag }) => tag === 'Navigation').length
    })
    .toBeGreaterThanOrEqual(120)
  const lines = await received(standIn)
  expect(new Set(lines.map(({ id }) => id)).size).toBe(lines.length)
  const calls = lines.filter(({ tag }) => tag === 'API')
  expect(calls.every(({ metadata }) => metadata?.screen && metadata.duration_ms !== undefined)).toBe(true)
  expect(calls).not.toEqual([])
  expect(JSON.stringify(lines)).not.toMatch(new RegExp(`${code}|${SALESMAN}|Bearer|eyJ`))
})

road('an error that nobody caught gives one line, with the database gone too', async ({ phone }) => {
  await phone.open('/gallery.html#Logs')
  const lines = phone.page.getByTestId('log-line').filter({ hasText: 'Thrown on purpose' })
  await phone.page.getByText('Logging service initialized').waitFor()
  await phone.get('log-throw').tap()
  await expect(lines).toHaveText(['error [Unhandled] Error: Thrown on purpose'])
  await phone.get('log-close').tap()
  await phone.get('log-throw').tap()
  await expect(lines).toHaveCount(2)
  phone.uncaught.splice(0)
})

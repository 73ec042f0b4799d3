/*
 * Measures how long a long list takes from the end of the server's answer until it is drawn. The
 * answer and its delay are set up first, then a watcher is placed in the page, and the tap comes
 * last. Both ends of the time are read from the page's own clock.
 */
import type { Bench } from './Bench.ts'

const COUNT = 500
const BOUND_MS = 300

/** A list that no shop has: from the server's answer until it can be read. */
export default async function suppliers(bench: Bench): Promise<void> {
  const now = new Date().toISOString()
  const vendors = Array.from({ length: COUNT }, (_, at) => ({
    id: `supplier-${at}`,
    name: `Sri Lakshmi Depot ${at}`,
    city: 'Hubballi',
    phone: `+9198765${String(at).padStart(5, '0')}`,
    outstanding_balance: (at * 7919) % 100_000,
    total_purchases: at * 1000,
    created_at: now,
    updated_at: now,
  }))
  const slowed = 6
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')
  const answer = { path: '/api/finance/vendors', method: 'GET', status: 200, body: { data: { vendors } } }
  await bench.standIn.call('POST /standin/fail', answer)
  // Until then the page has opened: its own coming is another figure.
  await bench.standIn.call('POST /standin/delay', { path: '/api/finance/vendors', method: 'GET', ms: 4000 })
  await phone.get('v2-setting-kholo').tap()
  const entry = phone.get('v2-setting-godam')
  await entry.waitFor()
  await phone.slowDown(slowed)
  // The promise is wrapped in an object because evaluateHandle would wait for a bare one, and the
  // tap that fulfils it comes later.
  const shown = await phone.page.evaluateHandle(() => {
    const seen = { after: Promise.resolve(0) }
    seen.after = new Promise((done) => {
      const look = () => {
        if (!document.querySelector('[data-testid="v2-godam-kul"]')) return requestAnimationFrame(look)
        const calls = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
        // Takes the latest call to this path, in case the page had made one before. Its
        // responseEnd counts from the same origin as performance.now(), so the two can be
        // subtracted.
        const call = calls.findLast(({ name }) => name.includes('/api/finance/vendors'))
        // The first task after the frame that draws it.
        return scheduler.postTask(() => done(performance.now() - call!.responseEnd), { priority: 'user-blocking' })
      }
      look()
    })
    return seen
  })
  await entry.tap()
  // Here the promise itself is returned, so this waits until the list is drawn.
  const value = Math.round(await shown.evaluate(({ after }) => after))
  bench.figure({ what: `${COUNT} suppliers, from the answer to the list`, value, unit: 'ms', atMost: BOUND_MS, slowed })
}

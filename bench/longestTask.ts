import type { Phone } from '../e2e/Phone.ts'

/** The longest piece of work that held the page, in milliseconds. The browser tells of those above 50 ms only: 0 for none. */
export async function longestTask(phone: Phone, work: () => Promise<void>): Promise<number> {
  const tasks = await phone.page.evaluateHandle(() => {
    const durations: number[] = []
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) durations.push(duration)
    }).observe({ type: 'longtask' })
    return durations
  })
  await work()
  await phone.page.waitForTimeout(300)
  return Math.round(await tasks.evaluate((durations) => Math.max(0, ...durations)))
}

/** Waits for it with hardly any work of its own: Playwright's search holds a slowed page for 20 ms of each picture. */
export const quietlySeen = ({ page }: Phone, testId: string): Promise<void> =>
  page.evaluate(
    (testId) =>
      new Promise<void>((done) => {
        const look = () => (document.querySelector(`[data-testid="${testId}"]`) ? done() : setTimeout(look, 100))
        look()
      }),
    testId,
  )

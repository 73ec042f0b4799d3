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

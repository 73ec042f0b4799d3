import type { Phone } from '../e2e/Phone.ts'

/** The longest time between two pictures while the work runs, in milliseconds. */
export async function longestFrame(phone: Phone, work: () => Promise<void>): Promise<number> {
  const watch = await phone.page.evaluateHandle(() => {
    const seen = { longest: 0, last: performance.now() }
    const frame = (now: number) => {
      seen.longest = Math.max(seen.longest, now - seen.last)
      seen.last = now
      requestAnimationFrame(frame)
    }
    requestAnimationFrame(frame)
    return seen
  })
  await work()
  return Math.round(await watch.evaluate(({ longest }) => longest))
}

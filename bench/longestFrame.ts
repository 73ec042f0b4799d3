import type { Locator } from 'playwright'
import type { Phone } from '../e2e/Phone.ts'
import { median } from './Bench.ts'

const TIMES = 5
const REST_MS = 500

/** The longest time between two pictures while the work runs, in milliseconds. */
export async function longestFrame(phone: Phone, work: () => Promise<void>): Promise<number> {
  const watch = await phone.page.evaluateHandle(() => {
    const seen = { longest: 0, last: performance.now(), isOver: false }
    const frame = (now: number) => {
      seen.longest = Math.max(seen.longest, now - seen.last)
      seen.last = now
      if (!seen.isOver) requestAnimationFrame(frame)
    }
    requestAnimationFrame(frame)
    return seen
  })
  await work()
  const longest = await watch.evaluate((seen) => {
    seen.isOver = true
    return seen.longest
  })
  return Math.round(longest)
}

/** The same as it mostly is: one picture that the machine was late with is no finding. `prepare` isn't measured. */
export async function usualFrame(
  phone: Phone,
  prepare: () => Promise<void>,
  work: () => Promise<void>,
): Promise<number> {
  const frames: number[] = []
  for (let time = 0; time < TIMES; time++) {
    await prepare()
    await phone.page.waitForTimeout(REST_MS)
    frames.push(await longestFrame(phone, work))
  }
  return median(frames)
}

/** A tap on it, and nothing else. To look for it, or for what it opens, takes the page as long as a part of the app. */
export async function finger(phone: Phone, button: Locator): Promise<() => Promise<void>> {
  const box = await button.boundingBox()
  if (!box) throw new Error('What is to be tapped lies out of view')
  return () => phone.page.touchscreen.tap(box.x + box.width / 2, box.y + box.height / 2)
}

/** While somebody types. By the keys alone: to find the field first takes a long page as much time as all of them. */
export const longestWhileTyping = (phone: Phone, field: Locator, text: string): Promise<number> =>
  usualFrame(
    phone,
    () => field.fill(''),
    () => phone.page.keyboard.type(text, { delay: 60 }),
  )

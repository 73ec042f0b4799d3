import { frames, longTimeline } from './longTimeline.ts'

const MESSAGES = 30

/** Milliseconds of work that each new message takes until it stands in the page, below ten thousand others. */
export default async function showMessage(): Promise<number[]> {
  const { add, end } = await longTimeline()
  const times: number[] = []
  for (let at = 0; at < MESSAGES; at++) {
    const start = performance.now()
    const text = add()
    const isThere = () => [...document.querySelectorAll('article')].some((one) => one.textContent.includes(text))
    while (!isThere()) await new Promise((next) => queueMicrotask(() => setTimeout(next)))
    times.push(performance.now() - start)
    await frames(4)
  }
  end()
  return times
}

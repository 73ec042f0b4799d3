import { frame, longTimeline, until } from './longTimeline.ts'

const MESSAGES = 30

/** Milliseconds that each new message takes until it stands in the page, below ten thousand others. */
export default async function showMessage(): Promise<number[]> {
  const { place, add, end } = await longTimeline()
  await until(() => `${place.textContent}`.includes('Message 10000'))
  const times: number[] = []
  for (let at = 0; at < MESSAGES; at++) {
    const start = performance.now()
    const text = add()
    await until(
      () => `${place.textContent}`.includes(text),
      () => scheduler.postTask(() => {}),
    )
    times.push(performance.now() - start)
    for (let rest = 0; rest < 4; rest++) await frame()
  }
  end()
  return times
}

import type { Clock } from '#platform/clock/Clock.ts'

/** Somebody who never pauses must not keep it away for good. */
const LONGEST_MS = 20_000

/** Ends when nobody has touched the app for so long: what a tap opens needs a slow phone for itself. */
export async function untouched(clock: Clock, ms: number): Promise<void> {
  const heard = new AbortController()
  const begun = clock.now().getTime()
  let isTouched = false
  const options = { capture: true, passive: true, signal: heard.signal }
  for (const kind of ['pointerdown', 'keydown']) {
    addEventListener(
      kind,
      () => {
        isTouched = true
      },
      options,
    )
  }
  do {
    isTouched = false
    await clock.wait(ms)
  } while (isTouched && clock.now().getTime() - begun < LONGEST_MS)
  heard.abort()
}

import type { Haptics } from './Haptics.ts'

const PAUSE_MS = 50

/** `now` in milliseconds that never jump back, as a phone's clock may. */
export function browserHaptics(now: () => number = () => performance.now()): Haptics {
  let last = Number.NEGATIVE_INFINITY
  const pulse = (ms: number) => () => {
    if (now() - last < PAUSE_MS) return
    navigator.vibrate?.(ms)
    last = now()
  }
  return { selection: pulse(5), light: pulse(10), medium: pulse(20), heavy: pulse(40) }
}

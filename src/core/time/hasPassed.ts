/** Whoever was only at the camera, or read a message, finds what he left. */
export const LONG_AWAY_MS = 5 * 60_000

/** Whether so much time has passed. A moment still to come is from a clock that was ahead: it holds nothing up for days. */
export function hasPassed(ms: number, since: Date, now: Date): boolean {
  const passed = now.getTime() - since.getTime()
  return passed < 0 || passed >= ms
}

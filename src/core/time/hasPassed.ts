/** Whether so much time has passed. A moment still to come is from a clock that was ahead: it holds nothing up for days. */
export function hasPassed(ms: number, since: Date, now: Date): boolean {
  const passed = now.getTime() - since.getTime()
  return passed < 0 || passed >= ms
}

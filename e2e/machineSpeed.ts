/** What it is where the bounds of the measurements were set. */
export const USUAL_SPEED_MS = 40

/** How long this machine takes for a piece of work that never changes. Also run in pages, so it knows nothing around it. */
export function machineSpeed(): number {
  let least = Number.POSITIVE_INFINITY
  for (let time = 0; time < 7; time++) {
    const start = performance.now()
    let sum = 0
    for (let n = 0; n < 3e7; n++) sum = (sum * 31 + n) | 0
    const names = new Map<string, number>()
    for (let n = 0; n < 2e5; n++) names.set(`${n}${sum}`, n)
    least = Math.min(least, performance.now() - start)
  }
  return Math.round(least)
}

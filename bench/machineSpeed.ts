const TIMES = 7

/**
 * How long this machine takes for a piece of work that never changes, in milliseconds. "Slowed 4 times" is another phone on
 * each machine, and on the same one from day to day: figures can only be compared by this.
 */
export function machineSpeed(): number {
  let least = Number.POSITIVE_INFINITY
  for (let time = 0; time < TIMES; time++) {
    const start = performance.now()
    let sum = 0
    for (let n = 0; n < 3e7; n++) sum = (sum * 31 + n) | 0
    const names = new Map<string, number>()
    for (let n = 0; n < 2e5; n++) names.set(`${n}${sum}`, n)
    least = Math.min(least, performance.now() - start)
  }
  return Math.round(least)
}

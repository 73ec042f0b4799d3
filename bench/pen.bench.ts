/*
 * Runs the same drawing piece twice, each time on a new phone, and reports its times. Opening,
 * blocking and export come from the first run, the longest frame from a second one that is slowed
 * 4 times.
 */
import type { Bench } from './Bench.ts'
import type { PenTimes } from './pieces/drawOnPhoto.tsx'

export default async function pen(bench: Bench): Promise<void> {
  const times = await bench.piece<PenTimes>(await bench.newPhone(), 'drawOnPhoto')
  // `more` adds a limit or the slowdown; opening and export go without either.
  const figure = (what: string, value: number, more = {}) =>
    bench.figure({ what, value: Math.round(value), unit: 'ms', ...more })
  figure('A photo of 12 megapixels, opened to draw on it', times.opened)
  figure('… the page blocked meanwhile, at most', times.blocked, { atMost: 50 })
  figure('… with a long line on it, made ready to send', times.exported)
  const slowed = await bench.piece<PenTimes>(await bench.newPhone({ slowed: 4 }), 'drawOnPhoto')
  figure('… the longest frame while the line is drawn', slowed.longestFrame, { atMost: 50, slowed: 4 })
}

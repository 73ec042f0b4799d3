import type { Pixels } from './enhance.ts'
import { greyOf } from './trayNaap.ts'

const LEAST_SIDE = 12

/**
 * From 0 to 1: how far the phone moved while the photo was taken. Smoothing takes nothing away from edges that the
 * movement has smoothed already.
 */
export function shakeOf({ width, height, data }: Pixels): number {
  if (width < LEAST_SIDE || height < LEAST_SIDE) return 0
  const grey = new Uint8Array(width * height)
  for (let i = 0, at = 0; i < grey.length; i++, at += 4) grey[i] = greyOf(data[at]!, data[at + 1]!, data[at + 2]!)
  const rows = remaining(grey, { lines: height, count: width, lineStep: width, step: 1, first: 1, last: height - 2 })
  const columns = remaining(grey, { lines: width, count: height, lineStep: 1, step: width, inset: 1 })
  return Math.max(rows, columns)
}

interface Course {
  readonly lines: number
  readonly count: number
  /** From one line to the next, and from one pixel of a line to the next. */
  readonly lineStep: number
  readonly step: number
  readonly first?: number
  readonly last?: number
  readonly inset?: number
}

/** Which share of all differences between neighbours is left once each line is smoothed over nine pixels. */
function remaining(grey: Uint8Array, { lines, count, lineStep, step, first = 0, last = lines - 1, inset = 0 }: Course) {
  let total = 0
  let loss = 0
  for (let line = first; line <= last; line++) {
    const start = line * lineStep
    const at = (index: number) => grey[start + ((index + count) % count) * step]!
    for (let i = inset; i <= count - 2 - inset; i++) {
      const edge = Math.abs(at(i + 1) - at(i))
      // Two averages of nine neighbours differ only by the pixels at their ends.
      const lost = edge - Math.abs(at(i + 5) - at(i - 4)) / 9
      total += edge
      if (lost > 0) loss += lost
    }
  }
  return total > 0 ? (total - loss) / total : 1
}

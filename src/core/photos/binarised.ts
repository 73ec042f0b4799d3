import type { Pixels } from './enhance.ts'

/** Whether a page is almost pure black and white, as a scanner's filter leaves it. */
export function isBinarised({ width, height, data }: Pixels): boolean {
  const step = Math.max(1, Math.floor(Math.max(width, height) / 900))
  let middle = 0
  let count = 0
  for (let y = 0; y < height; y += step) {
    for (let x = 0; x < width; x += step) {
      const at = (y * width + x) * 4
      const light = 0.299 * data[at]! + 0.587 * data[at + 1]! + 0.114 * data[at + 2]!
      if (light > 12 && light < 243) middle += 1
      count += 1
    }
  }
  return count > 0 && middle / count < 0.03
}

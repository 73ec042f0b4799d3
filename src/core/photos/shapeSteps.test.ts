/*
 * Runs `shapeWithin` and `finestWithin` with made-up encoders whose file size follows from the
 * quality, so the attempts can be foretold.
 */
import { expect, test } from 'vitest'
import { finestWithin } from './chatSteps.ts'
import { shapeWithin } from './shapeSteps.ts'

const limits = { minSide: 2400, maxSide: 3000, quality: 85, maxBytes: 100 }
const sized = (bytes: number) => new Blob(['x'.repeat(Math.round(bytes))])

test.each([
  ['fits at once', 4000, 100, '3000@85'],
  ['loses quality first', 4000, 120, '3000@85 3000@75 3000@65'],
  ['then pixels, down to what stays legible', 4000, 200, '3000@85 3000@75 3000@65 3000@60 2700@60 2430@60 2400@60'],
  ['is never enlarged, and small it keeps its pixels', 1200, 200, '1200@85 1200@75 1200@65 1200@60'],
])('a page %s', async (_what, longSide, bytes, steps) => {
  const tried: string[] = []
  const { quality } = await shapeWithin(longSide, limits, async (side, now) => {
    tried.push(`${side}@${now}`)
    // `bytes` is the size at quality 85, whatever the side. 120 gives 120, 106 and 92, which fits
    // at 65; 200 still gives 141 at 60, so only the least side ends that search.
    return sized((bytes * now) / 85)
  })
  expect(tried.join(' ')).toBe(steps)
  expect(steps.endsWith(`@${quality}`)).toBe(true)
})

test.each([35, 45, 55, 65, 75, 85])('the finest quality that fits is found: %i', async (finest) => {
  const tried: number[] = []
  const best = await finestWithin(finest, async (quality) => {
    tried.push(quality)
    return sized(quality)
  })
  expect(best?.size).toBe(finest)
  // Walking down from 85 to 35 in tens would take six encodings, which this bound rules out.
  expect(tried.length).toBeLessThanOrEqual(4)
  expect(await finestWithin(34, async (quality) => sized(quality))).toBeUndefined()
})

/*
 * Checks in a real browser that grey taken straight from a JPEG's decoder matches grey worked out
 * from its drawn colours.
 */
import { expect, test } from 'vitest'
import { averagedGrey, drawnGrey, withStoredGrey } from './averagedGrey.ts'
import { Drawn } from './Drawn.ts'
import { testPhoto } from './testPhotos.ts'

test('the grey that a photo holds is the one that it shows', async () => {
  // The odd height matters: reduced to 150 rows, the strip for row 76 starts at floor(76 × 501 /
  // 150) = 253, which the decoder's path must read from 252.
  const photo = await testPhoto(1000, 501, { quality: 0.9, grain: 10 })
  const shown = await Drawn.with(photo, (drawn) => averagedGrey(drawnGrey(drawn), 300))
  const stored = await withStoredGrey(photo, (rows) => averagedGrey(rows, 300))
  expect([shown!.width, shown!.height, stored!.width, stored!.height]).toEqual([300, 150, 300, 150])
  const differences = shown!.data.map((grey, at) => Math.abs(grey - stored!.data[at]!))
  expect(Math.max(...differences)).toBeLessThanOrEqual(3)
  for (const other of [await testPhoto(20, 20, { type: 'image/png' }), new Blob()]) {
    expect(await withStoredGrey(other, async () => 1)).toBeUndefined()
  }
})

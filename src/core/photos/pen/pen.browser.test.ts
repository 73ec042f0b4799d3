/*
 * Draws marks on generated photos through the photo worker, then decodes the returned file and
 * compares its pixels, so encoding is tested along with painting. The last test needs no worker:
 * it calls the line breaking and hit testing of texts directly. Results come back lossy, so
 * colours are compared by spread or rounding and not exactly.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { PhotoWorker } from '../PhotoWorker.ts'
import { hitsText, type PenMark, type PenText } from './penMarks.ts'
import { breakLines, writeText } from './penText.ts'

/** Fine black lines on white, like figures on a page. */
async function page(): Promise<Blob> {
  const canvas = new OffscreenCanvas(700, 350)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, 700, 350)
  context.fillStyle = '#000'
  // Two black columns, then two white: any patch a few pixels wide holds both extremes until
  // something smooths it.
  for (let x = 0; x < 700; x += 4) context.fillRect(x, 0, 2, 350)
  return canvas.convertToBlob({ type: 'image/png' })
}

async function pixelsOf(photo: Blob, x: number, y: number, width: number, height: number) {
  const bitmap = await createImageBitmap(photo)
  const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!
  context.drawImage(bitmap, 0, 0)
  const { data } = context.getImageData(x, y, width, height)
  // Image data has four bytes a pixel; alpha is dropped here.
  return Array.from(
    { length: data.length / 4 },
    (_, at) => [data[4 * at]!, data[4 * at + 1]!, data[4 * at + 2]!] as const,
  )
}

/**
 * The list of faces can be empty because no test here draws a text mark, and only texts load
 * faces.
 */
const draw = (photo: Blob, ...marks: PenMark[]) => testApp().app.get(PhotoWorker).run('drawMarks', photo, marks, [])

test('what is blurred is gone from the file, and the rest is as sharp as before', async () => {
  // From x 150 to 150 + 29 × 14 = 556, so `length` is 29 × 14 = 406. At 700 pixels the photo isn't
  // reduced, and the same places hold in the result.
  const points = Array.from({ length: 30 }, (_, at) => ({ x: 150 + at * 14, y: 175 }))
  const drawn = await draw(await page(), { tool: 'blur', colour: '#ff0000', width: 20, points, length: 406 })
  // Red alone will do, as the page is grey. The 40 rows from 155 lie around the stroke at 175;
  // those from 20 are far above it.
  const greys = async (y: number) => (await pixelsOf(drawn!, 200, y, 300, 40)).map(([red]) => red)
  const spread = (values: number[]) => Math.max(...values) - Math.min(...values)
  expect(spread(await greys(155))).toBeLessThan(25)
  expect(spread(await greys(20))).toBeGreaterThan(200)
})

test('marks lie one over the other, in their colours, and a photo is made no larger than the chat takes', async () => {
  const photo = new OffscreenCanvas(4000, 3000)
  photo.getContext('2d')!.fillRect(0, 0, 4000, 3000)
  const drawn = await draw(
    await photo.convertToBlob({ type: 'image/jpeg' }),
    { tool: 'pen', colour: '#00ff00', width: 100, points: [{ x: 1200, y: 900 }], length: 0 },
    { tool: 'circle', colour: '#ff0000', width: 40, start: { x: 200, y: 200 }, end: { x: 600, y: 600 } },
  )
  // Makes each channel 0 or 1, which absorbs the small errors of a JPEG.
  const colourAt = async (x: number, y: number) =>
    (await pixelsOf(drawn!, x, y, 1, 1))[0]!.map((part) => Math.round(part / 255))
  // 4000 × 3000 is brought down to a long side of 2400. The marks count in pixels of that smaller
  // photo.
  expect(await createImageBitmap(drawn!)).toMatchObject({ width: 2400, height: 1800 })
  // The dot, the left edge of the circle, and its middle, which stays black as the photo was.
  expect([await colourAt(1200, 900), await colourAt(200, 400), await colourAt(400, 400)]).toEqual([
    [0, 1, 0],
    [1, 0, 0],
    [0, 0, 0],
  ])
})

test('words break where a line is full, and are found where they stand, turned as they are', () => {
  // Each letter is 1 wide, so a line holds 8: "two more" just fits without its trailing blank, and
  // "unbreakable", with 11, is split between letters.
  const measure = (text: string) => text.length
  expect(breakLines('two more bottles\nunbreakable', measure, 8)).toEqual(['two more', 'bottles', 'unbreaka', 'ble'])
  const photo = { width: 1000, height: 1000 }
  const middle = { x: 500, y: 500 }
  const text = writeText({ text: 'a long line', colour: '#ffffff', fontSize: 40, position: middle }, photo)
  const turned: PenText = { ...text, turn: Math.PI / 2 }
  // Five pixels inside the right edge. After a quarter turn the text is only 48 pixels wide here
  // (40 × 1.2), so the same point misses, and the one as far below the middle hits.
  const aside = { x: 500 + text.size.width / 2 - 5, y: 500 }
  expect([hitsText(text, aside, 0), hitsText(turned, aside, 0), hitsText(turned, { x: 500, y: aside.x }, 0)]).toEqual([
    true,
    false,
    true,
  ])
})

/*
 * Checks the recognition of papers with a real text reader in the browser, on pictures drawn for
 * the purpose. Upright and slightly turned register pages must be named as sale sheets and have
 * their fields found, pages on their side must not pass for ordinary photos, and a drawn person
 * must. The reader has to be warmed up before it can tell anything.
 */
import { expect, test } from 'vitest'
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { drawPerson } from '#backend/media/scenes.ts'
import { App } from '#core/App.ts'
import { browserTextReader } from '#platform/ocr/browserTextReader.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { PaperReader } from './PaperReader.ts'

/** A printed page of the register, turned by some degrees on a dark table. */
async function printedPage(degrees: number): Promise<{ photo: Blob; at: (x: number, y: number) => [number, number] }> {
  // The page has the same size as the photo and is drawn in these coordinates, then shrunk and
  // turned by the transform below.
  const [width, height] = [1500, 2000]
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#ddd'
  context.fillRect(0, 0, width, height)
  // Moving the origin to the middle and back makes the page turn and shrink about its centre. At
  // 0.88 it measures 1320 by 1760, and turned by 5 degrees it spans about 1468 by 1868, so no
  // corner leaves the photo.
  context.translate(width / 2, height / 2)
  context.rotate((degrees * Math.PI) / 180)
  context.scale(0.88, 0.88)
  context.translate(-width / 2, -height / 2)
  // Taken while the page's transform is set, so that at() can later work out where a point of the
  // page lies in the photo.
  const place = context.getTransform()
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.fillStyle = '#111'
  context.font = '34px Arial, sans-serif'
  const write = (text: string, x: number, y: number) => context.fillText(text, x, y)
  write('SALES REGISTER', 560, 110)
  write('SHOP NAME', 90, 200)
  write('DATE', 900, 200)
  const columns = [
    ['S.N', 90],
    ['BRAND NAME', 190],
    ['OPENING', 600],
    ['RECEIPT', 750],
    ['TOTAL', 895],
    ['SALE', 1010],
    ['RATE', 1115],
    ['AMOUNT', 1230],
    ['CLOSING', 1385],
  ] as const
  context.font = '26px Arial, sans-serif'
  for (const [text, x] of columns) write(text, text === 'S.N' ? x : x - 10, 300)
  // Rows run from y 370 to 1560, which leaves the total at 1720 clear below the last rule.
  for (let row = 0; row < 18; row++) {
    const y = 370 + row * 70
    write(String(row + 1), 95, y)
    write(['MAYURGARH', 'BLUE HILL', 'OLD FORT'][row % 3]!, 190, y)
    write(String(110 + row * 10), 1120, y)
    context.fillRect(70, y + 20, 1400, 2)
  }
  context.font = '34px Arial, sans-serif'
  write('GRAND TOTAL', 130, 1720)
  const photo = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  // Gives fractions of the photo's width and height, the measure in which the reader's boxes are
  // compared. The page's centre (750, 1000) gives (0.5, 0.5) at any angle.
  const at = (x: number, y: number): [number, number] => {
    const point = place.transformPoint({ x, y })
    return [point.x / width, point.y / height]
  }
  return { photo, at }
}

test('a printed page is recognised, and its date and total are found, also when it lies askew', async () => {
  const reader = new App(testPlatform({ textReader: browserTextReader() })).get(PaperReader)
  const drawn = new Blob([await drawRegisterPage('Page', { longSide: 1600 }).bytes()], { type: 'image/jpeg' })
  // Before warmUp even a proper page is 'anjaan', not an error and not 'photo'.
  expect((await reader.kindOf(drawn, 'early')).kind).toBe('anjaan')
  await reader.warmUp()
  for (const degrees of [0, 5, -4]) {
    const { photo, at } = await printedPage(degrees)
    // The same key goes to kindOf and boxesOn, and each angle has its own, so answers for
    // different photos are not mixed.
    const sha = String(degrees)
    const { kind, hits } = await reader.kindOf(photo, sha)
    expect([kind, hits.length > 5]).toEqual(['saleSheet', true])
    const boxes = await reader.boxesOn(photo, sha)
    // A mark the reader did not find counts as not holding the point, so a missing box fails the
    // test without throwing.
    const holds = (mark: string, [x, y]: [number, number]) => {
      const box = boxes[mark]
      return !!box && x > box.x && x < box.x + box.width && y > box.y && y < box.y + box.height
    }
    // The points lie where a value would be written: right of DATE, right of SHOP NAME, and on the
    // GRAND TOTAL line under AMOUNT. The angle is in the list so that a failure shows which turn
    // it was.
    expect([
      degrees,
      holds('B2', at(1050, 190)),
      holds('B1', at(350, 190)),
      holds('B4:amount', at(1270, 1710)),
    ]).toEqual([degrees, true, true, true])
    // This point lies on the word DATE, so the shop's box must end before it and not run across
    // the whole line.
    expect(holds('B1', at(930, 190))).toBe(false)
  }
})

test('a page on its side is a page whichever way it lies, and a person is none', async () => {
  const reader = new App(testPlatform({ textReader: browserTextReader() })).get(PaperReader)
  await reader.warmUp()
  const page = new Blob([await drawRegisterPage('Page', { longSide: 1600 }).bytes()])
  const bitmap = await createImageBitmap(page)
  // One and three quarter turns lay the page on its one side and on the other. Width and height of
  // the canvas are swapped to fit.
  for (const quarter of [1, 3]) {
    const canvas = new OffscreenCanvas(bitmap.height, bitmap.width)
    const context = canvas.getContext('2d')!
    context.translate(canvas.width / 2, canvas.height / 2)
    context.rotate((quarter * Math.PI) / 2)
    context.drawImage(bitmap, -bitmap.width / 2, -bitmap.height / 2)
    const { kind } = await reader.kindOf(await canvas.convertToBlob({ type: 'image/jpeg' }), String(quarter))
    // 'anjaan' is good enough here: text on its side may go unread, but the page must not be taken
    // for a photo without a document.
    expect([quarter, kind]).not.toEqual([quarter, 'photo'])
  }
  const person = new Blob([await drawPerson('Suresh').bytes()])
  expect((await reader.kindOf(person, 'person')).kind).toBe('photo')
})

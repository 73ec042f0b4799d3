/*
 * Checks the arithmetic of the sheet and of the camera with plain numbers, without drawing
 * anything. The first test changes one phone in a few measures for each case; the second puts
 * cells of one page into the space that a sheet leaves free.
 */
import { expect, test } from 'vitest'
import { type SheetRoom, sheetLayout } from './sheetLayout.ts'
import { stageCamera } from './stageCamera.ts'

const phone: SheetRoom = {
  width: 390,
  height: 844,
  safeTop: 24,
  safeBottom: 20,
  keyboard: 0,
  sections: [64, 72, 260, 72],
  panel: 0,
}
const longQuestion: SheetRoom['sections'] = [64, 400, 700, 72]

// Closed, the sheet is 64 + 72 + 20 = 156 high; open it is half of 844, 422, hence a travel of
// 266. On the low screen 600 - 280 - 88 = 232 is left, and 204 of it goes to heading, buttons,
// safe area and 48 for the content.
test.each<[string, Partial<SheetRoom>, object]>([
  ['closed: the heading and the question', {}, { height: 156, travel: 266, isCut: false, compact: false }],
  [
    'open: half the screen',
    { panel: 1 },
    { height: 422, isCut: false, canScroll: false, free: { top: 88, bottom: 422, right: 0 } },
  ],
  ['half way', { panel: 0.5 }, { height: 289, canScroll: false }],
  ['a long question is cut', { sections: longQuestion }, { height: 0.42 * 844, isCut: true, canScroll: false }],
  ['above a keyboard all of it, open', { keyboard: 300 }, { height: 844 - 300 - 88 - 72, openness: 1 }],
  [
    'a long one leaves a strip of the photo',
    { keyboard: 300, sections: longQuestion },
    { height: 384, canScroll: true },
  ],
  ['a low screen', { height: 600, keyboard: 280 }, { compact: true, height: 204 }],
  ['text of twice the size', { panel: 1, sections: [120, 260, 700, 130] }, { height: 422, canScroll: true }],
  [
    'on its side: beside the photo',
    { width: 844, height: 390, safeTop: 0 },
    { wide: true, openness: 1, width: 0.46 * 844, height: 326, free: { top: 64, bottom: 0, right: 0.46 * 844 } },
  ],
  [
    'on its side above a keyboard: nothing but the question and the field',
    { width: 844, height: 390, safeTop: 0, safeBottom: 0, keyboard: 190, sections: [48, 30, 100, 66] },
    { isBare: true, height: 136, isCut: false },
  ],
])('the sheet, %s', (_name, change, expected) => {
  // The height is taken out because toMatchObject compares exactly, while fractions such as 0.42 *
  // 844 need some tolerance.
  const { height, ...others } = expected as { height: number }
  const layout = sheetLayout({ ...phone, ...change })
  expect(layout).toMatchObject(others)
  expect(layout.height).toBeCloseTo(height, 6)
})

const page = { width: 1200, height: 1600 }
const area = { width: 390, height: 844 }
/**
 * Leaves 844 - 64 - 180 = 600 in height, so the middle lies at 64 + 300.
 */
const free = { top: 64, bottom: 180, right: 0 }

test('the cell lies in the middle of what is free, and no gap opens beside the page', () => {
  const seen = (x: number, w: number, sides = free) => {
    const place = stageCamera(page, area, { free: sides, focus: { x, y: 0.5, w, h: 0.04 } })
    const right = place.x + page.width * place.scale
    return {
      ...place,
      right,
      middle: place.y + 0.52 * page.height * place.scale,
      left: place.x + x * page.width * place.scale,
    }
  }
  // The limit of 2.5 screen widths decides here: the page becomes 975 wide, and the cell, a tenth
  // of it, is centred on 195.
  const cell = seen(0.5, 0.1)
  expect(cell.scale).toBeCloseTo((2.5 * 390) / 1200)
  expect(cell.middle).toBeCloseTo(64 + 300)
  expect(cell.left).toBeCloseTo(195 - 0.05 * 975)
  // Centring this cell would put the page at -731; it stops at 390 - 975 = -585, where its right
  // edge meets the screen's.
  expect(seen(0.9, 0.1).right).toBeCloseTo(390)
  // Wider than the screen at any readable size: the page as a whole, centred.
  const row = seen(0, 1)
  expect([row.scale, row.x]).toEqual([390 / 1200, 0])
  expect(seen(0.9, 0.1, { ...free, right: 150 }).right).toBeCloseTo(240)
  const whole = stageCamera(page, area, { free, focus: undefined })
  expect(whole).toEqual({ scale: 390 / 1200, x: 0, y: 64 + (600 - 520) / 2 })
})

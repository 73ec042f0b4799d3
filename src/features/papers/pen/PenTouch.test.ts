/*
 * Plays fingers on `PenTouch` and checks what they leave in a real `PenState`. No photo is loaded
 * and nothing is painted: `opened` sets size and readiness by hand. Fingers are given in pixels of
 * the view, marks are expected in pixels of the photo, and time passes only through `wait`.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { App } from '#core/App.ts'
import type { PenStroke, PenText } from '#core/photos/pen/penMarks.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { PenState } from './PenState.ts'
import { PenTouch } from './PenTouch.ts'

/** A photo of 400 × 400 that is seen at half its size, in the middle of 200 × 300. */
function opened() {
  // Never called, since the tests leave out `pen.start`.
  const pen = new PenState(new App(testPlatform()), () => Promise.reject(new Error('not needed')))
  // Without `isPainted`, `canEdit` would be false and each finger would be ignored.
  runInAction(() => Object.assign(pen.sight, { photo: { width: 400, height: 400 }, isPainted: true }))
  // Gives a scale of 0.5 and 50 free pixels above the photo, so (100, 100) in the view is (200,
  // 100) in the photo.
  pen.sight.resize({ width: 200, height: 300 })
  const touch = new PenTouch(pen)
  let at = 0
  const finger = (id: number, x: number, y: number) => ({ id, x, y, at })
  const move = (id: number, x: number, y: number) => touch.move(finger(id, x, y), [{ x, y }])
  return {
    pen,
    wait: (ms: number) => {
      at += ms
    },
    down: (id: number, x: number, y: number) => touch.down(finger(id, x, y)),
    move,
    // `PenTouch.up` looks only at the id, so the place may be left out.
    up: (id: number, x = 0, y = 0, cancelled = false) => touch.up(finger(id, x, y), cancelled),
  }
}

test('a stroke is kept in pixels of the photo, as thick as it was seen', () => {
  const { pen, down, move, up } = opened()
  down(1, 100, 100)
  // Half a pixel is less than `STEP_PX`, so this point is missing below. The width is 5.5 / 0.5 =
  // 11.
  move(1, 100.5, 100)
  move(1, 120, 100)
  expect(pen.areBarsShown).toBe(false)
  up(1)
  const [stroke] = pen.marks as PenStroke[]
  expect(stroke).toMatchObject({
    tool: 'pen',
    width: 11,
    length: 40,
    points: [
      { x: 200, y: 100 },
      { x: 240, y: 100 },
    ],
  })
  pen.undo()
  expect([pen.marks, pen.areBarsShown]).toEqual([[], true])
})

// The line runs above the photo, which begins at 50. The circles measure about 7.1 and 14.1 across
// their corners, on either side of `SHORTEST_SHAPE`.
test.each([
  ['a dot', 'pen', [100, 100], [100, 100], 1],
  ['a line beside the photo', 'pen', [100, 10], [120, 12], 0],
  ['a circle as small as a slip', 'circle', [100, 100], [105, 105], 0],
  ['a circle', 'circle', [100, 100], [110, 110], 1],
] as const)('%s leaves so many marks', (_what, tool, from, to, marks) => {
  const { pen, down, move, up } = opened()
  pen.choose({ tool })
  down(1, from[0], from[1])
  move(1, to[0], to[1])
  up(1)
  expect(pen.marks).toHaveLength(marks)
})

test('a second finger soon after the first zooms, and later it is no part of the drawing', () => {
  const { pen, down, move, up, wait } = opened()
  down(1, 50, 150)
  wait(100)
  down(2, 150, 150)
  // From 100 to 200 apart doubles the scale from 0.5 to 1.
  move(2, 250, 150)
  expect([pen.live, pen.sight.place.scale]).toEqual([undefined, 1])
  up(2)
  // The finger that is left draws nothing until all are up.
  move(1, 80, 150)
  up(1)
  expect(pen.marks).toEqual([])

  down(1, 50, 150)
  move(1, 100, 150)
  wait(400)
  // Too late, and the line is already 50 long, so this finger is not taken up and the stroke goes
  // on.
  down(2, 150, 150)
  move(2, 190, 150)
  up(2)
  up(1)
  expect([pen.marks.length, pen.sight.place.scale]).toEqual([1, 1])
  // Sixteen times as far apart, then about a thousand times: both end at the limit, 0.5 × 6 = 3.
  for (const spread of [150, 10_000]) {
    down(1, 50, 150)
    down(2, 60, 150)
    move(2, 60 + spread, 150)
    up(1)
    up(2)
  }
  expect(pen.sight.place.scale).toBe(3)
})

test('words are dragged, turned, thrown away, and opened by a tap', () => {
  const { pen, down, move, up } = opened()
  const text: PenText = {
    tool: 'text',
    text: 'Galat',
    lines: ['Galat'],
    size: { width: 100, height: 40 },
    colour: '#ffffff',
    fontSize: 33,
    position: { x: 200, y: 200 },
    scale: 1,
    turn: 0,
  }
  runInAction(() => {
    pen.marks = [text]
  })
  pen.setDrawing(false)
  down(1, 100, 150)
  move(1, 110, 160)
  up(1)
  expect(pen.marks).toMatchObject([{ position: { x: 220, y: 220 } }])
  down(1, 110, 160)
  down(2, 130, 160)
  // From 20 to 40 apart, and from level to straight down. The middle moves too, so the place of
  // the words is read anew below.
  move(2, 110, 200)
  expect((pen.marks[0] as PenText).scale).toBe(2)
  expect((pen.marks[0] as PenText).turn).toBeCloseTo(Math.PI / 2)
  up(1)
  up(2)
  const { position } = pen.marks[0] as PenText
  const seen = [position.x / 2, position.y / 2 + 50] as const
  down(1, ...seen)
  up(1)
  expect(pen.writing?.old).toBe(pen.marks[0])
  pen.stopWriting()
  down(1, ...seen)
  // The very middle of the bin: 34 above the lower edge of 300.
  move(1, 100, 266)
  expect(pen.dragged).toEqual({ overBin: true })
  up(1)
  expect(pen.marks).toEqual([])
})

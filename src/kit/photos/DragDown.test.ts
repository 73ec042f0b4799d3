import type PhotoSwipe from 'photoswipe'
import { expect, test } from 'vitest'
import { type CloseBy, DragDown } from './DragDown.ts'
import { photoKinds } from './openPhotos.ts'

/** Moves one finger down by so many pixels in so many milliseconds, at an even speed. */
function drag(way: number, ms: number, closeBy: CloseBy | undefined, isZoomed = false): boolean {
  const heard = new Map<string, (event: unknown) => void>()
  const on = (name: string, listener: (event: unknown) => void) => void heard.set(name, listener)
  const view = { on, applyBgOpacity: () => {} } as unknown as PhotoSwipe
  let isClosed = false
  const down = new DragDown(view, () => closeBy)
  down.onClose = () => {
    isClosed = true
  }
  const finger = (event: string, share: number) =>
    heard.get(event)?.({ originalEvent: { clientY: 300 + way * share, timeStamp: ms * share } })
  finger('pointerDown', 0)
  // Twenty even steps: 60 pixels in 200 ms are 3 pixels each 10 ms. Over the last 100 ms that
  // makes 30 pixels, or 300 a second, where 50 pixels make 250.
  for (let step = 0; step <= 20; step++) finger('pointerMove', step / 20)
  // The library sends no such event for a zoomed photo, so leaving it out is the whole difference.
  if (!isZoomed) heard.get('verticalDrag')?.({ preventDefault: () => {} })
  finger('pointerUp', 1)
  return isClosed
}

test.each([
  ['far and slow', 121, 2000, photoKinds.chat.closeBy, true],
  ['not far enough', 120, 2000, photoKinds.chat.closeBy, false],
  ['short and fast', 60, 200, photoKinds.chat.closeBy, true],
  ['just too slow', 50, 200, photoKinds.chat.closeBy, false],
  ['far, where only speed counts', 300, 2000, photoKinds.single.closeBy, false],
  ['upwards', -300, 200, photoKinds.chat.closeBy, false],
  ['where nothing closes', 300, 200, undefined, false],
])('a drag %s', (_what, way, ms, closeBy, closes) => {
  expect(drag(way, ms, closeBy)).toBe(closes)
  expect(drag(way, ms, closeBy, true)).toBe(false)
})

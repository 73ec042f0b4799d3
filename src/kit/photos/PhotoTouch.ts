import type { Point } from '#core/photos/photoPlace.ts'

/** A finger, pen or mouse, in CSS pixels from the upper left of the photo's area. */
export interface Finger extends Point {
  readonly id: number
  /** In milliseconds, from any beginning. */
  readonly at: number
}

/** What a `PhotoCanvas` tells of the fingers on it. */
export interface PhotoTouch {
  down(finger: Finger): void
  /** Where it has been since the last call, the latest at the end. */
  move(finger: Finger, way: readonly Point[]): void
  /** `cancelled`: the phone has taken the finger for something else. */
  up(finger: Finger, cancelled: boolean): void
  wheel?(at: Point, delta: number): void
  /** One finger is meant for the page around the photo now. The photo's `touch-action` must allow it. */
  movesPage?(): boolean
}

/** Passes on the pointers of an element until the answer is called. */
export function listenToFingers(element: HTMLElement, touch: () => PhotoTouch): () => void {
  const listening = new AbortController()
  const on = <Name extends keyof HTMLElementEventMap>(name: Name, heard: (event: HTMLElementEventMap[Name]) => void) =>
    element.addEventListener(name, heard, { signal: listening.signal, passive: false })
  let corner = { left: 0, top: 0 }
  const within = ({ clientX, clientY }: MouseEvent): Point => ({ x: clientX - corner.left, y: clientY - corner.top })
  const fingerOf = (event: PointerEvent): Finger => ({
    id: event.pointerId,
    at: event.timeStamp,
    ...within(event),
  })
  // After a quick stroke Chrome would take the next tap, on a tool or on "undo", for the end of a scroll and drop it.
  on('touchstart', (event) => {
    const isForPage = event.touches.length === 1 && touch().movesPage?.()
    if (event.cancelable && !isForPage) event.preventDefault()
  })
  on('pointerdown', (event) => {
    if (event.pointerType === 'mouse' && event.buttons !== 1) return
    corner = element.getBoundingClientRect()
    if (event.isTrusted) element.setPointerCapture(event.pointerId)
    touch().down(fingerOf(event))
  })
  on('pointermove', (event) => {
    const steps = event.getCoalescedEvents()
    touch().move(fingerOf(event), steps.length > 0 ? steps.map(within) : [within(event)])
  })
  on('pointerup', (event) => touch().up(fingerOf(event), false))
  on('pointercancel', (event) => touch().up(fingerOf(event), true))
  on('wheel', (event) => {
    event.preventDefault()
    corner = element.getBoundingClientRect()
    touch().wheel?.(within(event), event.deltaY)
  })
  return () => listening.abort()
}

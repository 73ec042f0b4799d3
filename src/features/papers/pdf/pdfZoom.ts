/** A point of the view, from its upper left. */
export interface Focus {
  readonly x: number
  readonly y: number
}

type Zoom = (change: (zoom: number) => number, at: Focus) => void

const DOUBLE_TAP = 2.5

/** Two fingers, a double tap, or the wheel with the control key. One finger scrolls, as everywhere. */
export function listenToZoom(view: HTMLElement, zoom: Zoom): () => void {
  // One signal takes every listener away at once. They are not passive, or `preventDefault` would
  // be ignored and the browser would scroll or zoom as well.
  const listening = new AbortController()
  const on = <Name extends keyof HTMLElementEventMap>(name: Name, heard: (event: HTMLElementEventMap[Name]) => void) =>
    view.addEventListener(name, heard, { signal: listening.signal, passive: false })
  const within = (x: number, y: number): Focus => {
    const { left, top } = view.getBoundingClientRect()
    return { x: x - left, y: y - top }
  }
  let spread = 0
  // At least 1, so that nothing is divided by zero later; 0 is left to mean that there is no pair.
  const spreadOf = ([one, other]: TouchList) =>
    one && other ? Math.max(1, Math.hypot(other.clientX - one.clientX, other.clientY - one.clientY)) : 0
  on('touchstart', ({ touches }) => {
    // A third finger sets 0, which ends the pinch until a new touch makes exactly two.
    spread = touches.length === 2 ? spreadOf(touches) : 0
  })
  on('touchmove', (event) => {
    const [one, other] = event.touches
    if (!spread || !one || !other) return
    if (event.cancelable) event.preventDefault()
    const now = spreadOf(event.touches)
    const grown = now / spread
    // Each step counts from the last one: 100, 150, then 300 apart gives 1.5, then 2.
    spread = now
    zoom((old) => old * grown, within((one.clientX + other.clientX) / 2, (one.clientY + other.clientY) / 2))
  })
  on('dblclick', ({ clientX, clientY }) => zoom((old) => (old > 1 ? 1 : DOUBLE_TAP), within(clientX, clientY)))
  on('wheel', (event) => {
    if (!event.ctrlKey) return
    event.preventDefault()
    // Equal turns there and back cancel out: -100 multiplies by about 1.65, and 100 divides by it.
    zoom((old) => old * Math.exp(-event.deltaY / 200), within(event.clientX, event.clientY))
  })
  return () => listening.abort()
}

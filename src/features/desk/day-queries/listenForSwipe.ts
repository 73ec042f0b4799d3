/** In pixels for each millisecond, over the last moment. */
const FLING = 0.3
const MOMENT_MS = 100

/** Tells of a quick stroke sideways: 1 to the left, to what comes next, -1 to the right. Call the result to stop. */
export function listenForSwipe(element: HTMLElement, onSwipe: (way: 1 | -1) => void): () => void {
  const stop = new AbortController()
  const options = { signal: stop.signal, passive: true }
  let course: { x: number; y: number; at: number }[] = []
  const note = ({ touches: [finger, second], timeStamp: at }: TouchEvent) => {
    course = finger && !second ? [...course, { x: finger.clientX, y: finger.clientY, at }] : []
  }
  element.addEventListener(
    'touchstart',
    (event) => {
      course = []
      // In a field it moves the cursor.
      if (!(event.target as Element).matches('input, textarea')) note(event)
    },
    options,
  )
  element.addEventListener('touchmove', (event) => course.length > 0 && note(event), options)
  element.addEventListener(
    'touchend',
    ({ timeStamp }) => {
      const [first, last] = [course[0], course.at(-1)]
      const recent = course.find(({ at }) => timeStamp - at <= MOMENT_MS)
      course = []
      if (!first || !last || !recent || Math.abs(last.x - first.x) <= Math.abs(last.y - first.y)) return
      const speed = (last.x - recent.x) / Math.max(1, last.at - recent.at)
      if (Math.abs(speed) > FLING) onSwipe(speed < 0 ? 1 : -1)
    },
    options,
  )
  return () => stop.abort()
}

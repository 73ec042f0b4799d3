/** How far a finger moves before it is clear where it wants to go. */
const SLOP = 3

export interface Drag {
  /** Asked once a finger moves: 'down' takes only a pull downwards that has nothing to scroll back, 'both' every one. */
  begin(target: Element): 'down' | 'both' | 'no'
  move(distance: number): void
  /** Speed in pixels for each millisecond, downwards. */
  end(distance: number, speed: number): void
}

interface Course {
  target: Element
  x: number
  y: number
  state: 'undecided' | 'taken' | 'left'
  last: { y: number; time: number }
  speed: number
}

/** Follows a finger up and down, and a mouse where `begin` answers 'both'. Call the result to stop. */
export function listenForDrag(element: HTMLElement, drag: Drag): () => void {
  const stop = new AbortController()
  let course: Course | undefined

  const start = (event: Event, { clientX: x, clientY: y }: Touch | PointerEvent) => {
    const time = event.timeStamp
    course = { target: event.target as Element, x, y, state: 'undecided', last: { y, time }, speed: 0 }
  }
  /** Whether the drag is ours. */
  const move = (time: number, { clientX: x, clientY: y }: Touch | PointerEvent): boolean => {
    if (!course) return false
    const { target } = course
    const down = y - course.y
    if (course.state === 'undecided') {
      const aside = Math.abs(x - course.x)
      if (Math.max(Math.abs(down), aside) < SLOP) return false
      const way = drag.begin(target)
      const wanted = way === 'both' || (way === 'down' && down > 0 && isAtTop(target))
      course.state = wanted && Math.abs(down) > aside ? 'taken' : 'left'
    }
    if (course.state === 'left') return false
    if (time > course.last.time) course.speed = (y - course.last.y) / (time - course.last.time)
    course.last = { y, time }
    drag.move(down)
    return true
  }
  const end = () => {
    const ended = course
    course = undefined
    if (ended?.state === 'taken') drag.end(ended.last.y - ended.y, ended.speed)
  }

  const { signal } = stop
  const listen = <K extends keyof HTMLElementEventMap>(type: K, heard: (event: HTMLElementEventMap[K]) => void) =>
    element.addEventListener(type, heard, { signal, passive: false })

  listen('touchstart', (event) => {
    const [finger, second] = event.touches
    if (finger && !second) start(event, finger)
    else end()
  })
  listen('touchmove', (event) => {
    const finger = event.touches[0]
    // Something further inside has taken it.
    if (event.defaultPrevented) course = undefined
    if (finger && move(event.timeStamp, finger) && event.cancelable) event.preventDefault()
  })
  listen('touchend', end)
  listen('touchcancel', end)

  listen('pointerdown', (event) => {
    const target = event.target as Element
    if (event.pointerType !== 'mouse' || event.button !== 0 || drag.begin(target) !== 'both') return
    start(event, event)
    element.setPointerCapture(event.pointerId)
  })
  listen('pointermove', (event) => {
    if (event.pointerType === 'mouse') move(event.timeStamp, event)
  })
  listen('lostpointercapture', end)
  return () => stop.abort()
}

/** With all that is around it: in a low window the whole page scrolls. */
function isAtTop(from: Element): boolean {
  for (let element: Element | null = from; element; element = element.parentElement) {
    if (element.scrollTop > 0) return false
  }
  return true
}

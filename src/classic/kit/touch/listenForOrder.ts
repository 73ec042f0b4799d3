/** So near an edge the list follows the finger, by so many pixels a picture at most. */
const EDGE = 90
const FASTEST = 14

interface Held {
  readonly row: HTMLElement
  readonly rows: readonly HTMLElement[]
  readonly from: number
  readonly place: Element
  readonly startY: number
  readonly startTop: number
  y: number
  to: number
  frame: number
}

/**
 * Lets the children of a list be dragged by what bears `data-sort-handle`; the arrow keys move them, too. Nothing moves in
 * the document before the row is dropped: the finger would lose it.
 */
export function listenForOrder(list: HTMLElement, onMove: (from: number, to: number) => void): () => void {
  const stop = new AbortController()
  let held: Held | undefined

  /** The handle that an event is about, and the place of its row. */
  const find = ({ target }: Event) => {
    const handle = (target as Element).closest<HTMLElement>('[data-sort-handle]:enabled')
    const rows = [...list.children] as HTMLElement[]
    const at = handle ? rows.findIndex((row) => row.contains(handle)) : -1
    return { handle, rows, at }
  }

  const draw = () => {
    if (!held) return
    const { row, rows, from, place, startY, startTop, y } = held
    place.scrollTop += pullAt(y, place.getBoundingClientRect())
    const shift = y - startY + place.scrollTop - startTop
    const top = row.offsetTop + shift
    const bottom = top + row.offsetHeight
    const middleOf = (one: HTMLElement) => one.offsetTop + one.offsetHeight / 2
    const to =
      shift < 0 ? rows.findIndex((one) => middleOf(one) > top) : rows.findLastIndex((one) => middleOf(one) < bottom)
    row.style.translate = `0 ${shift}px`
    if (to !== held.to) {
      held.to = to
      const height = row.offsetHeight
      rows.forEach((one, at) => {
        if (at === from) return
        const gap = at > from && at <= to ? -height : at < from && at >= to ? height : 0
        one.style.translate = gap ? `0 ${gap}px` : ''
      })
    }
    held.frame = requestAnimationFrame(draw)
  }

  const end = (isDropped: boolean) => {
    if (!held) return
    const { row, rows, from, to, frame } = held
    held = undefined
    cancelAnimationFrame(frame)
    delete list.dataset.sorting
    delete row.dataset.held
    for (const one of rows) one.style.translate = ''
    if (!isDropped || to === from) return
    // A row that keeps the focus while it moves is laid out once more, in the very picture that shows it dropped.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    onMove(from, to)
  }

  const { signal } = stop
  const listen = <K extends keyof HTMLElementEventMap>(type: K, heard: (event: HTMLElementEventMap[K]) => void) =>
    list.addEventListener(type, heard, { signal })

  listen('pointerdown', (event) => {
    const { rows, at } = find(event)
    const row = rows[at]
    if (!row || held || event.button !== 0) return
    const place = scrollerOf(list)
    const y = event.clientY
    list.setPointerCapture(event.pointerId)
    list.dataset.sorting = ''
    row.dataset.held = ''
    held = { row, rows, from: at, to: at, place, startY: y, startTop: place.scrollTop, y, frame: 0 }
    held.frame = requestAnimationFrame(draw)
  })
  listen('pointermove', ({ clientY }) => {
    if (held) held.y = clientY
  })
  listen('pointerup', () => end(true))
  listen('pointercancel', () => end(false))
  listen('lostpointercapture', () => end(false))
  listen('keydown', (event) => {
    const by = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    const { handle, rows, at } = by ? find(event) : {}
    if (!by || !handle || !rows?.[at! + by]) return
    event.preventDefault()
    onMove(at!, at! + by)
    // Whatever moves in the document loses the focus.
    requestAnimationFrame(() => handle.focus())
  })
  return () => {
    end(false)
    stop.abort()
  }
}

function pullAt(y: number, { top, bottom }: DOMRect): number {
  const near = (distance: number) => Math.min(1, Math.max(0, 1 - distance / EDGE)) * FASTEST
  return near(bottom - y) - near(y - top)
}

function scrollerOf(list: HTMLElement): Element {
  for (let place = list.parentElement; place; place = place.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(place).overflowY)) return place
  }
  return document.documentElement
}

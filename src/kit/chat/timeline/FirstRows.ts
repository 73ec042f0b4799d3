import { makeAutoObservable } from 'mobx'
import { flushSync } from 'react-dom'

/** A phone that drew a row within such a time draws two in the next picture. */
const QUICK_MS = 25
/** So many pictures after the last row, all have found their place. */
const SETTLING = 2

/** What a list that opens has come to. */
const steps = ['put in', 'in place', 'in view', 'beyond the view', 'over'] as const

interface Drawing {
  /** Then the rows come from below, else from above. */
  isAtEnd: () => boolean
  /** Beyond the view they come only then. */
  isStill: () => boolean
  over: () => void
}

/**
 * Which rows of a list that opens are drawn by now. Each one takes its place at once, and most of them stay empty for a
 * moment: all of them in one picture would hold a slow phone for a quarter of a second.
 */
export class FirstRows {
  private step: number
  #rested = SETTLING
  readonly #waiting = new Map<Element, () => void>()

  /** `isCovered`: nobody sees the list yet. Else all is there at once. */
  constructor(isCovered: boolean) {
    this.step = isCovered ? 0 : steps.indexOf('over')
    makeAutoObservable(this, { isDrawing: false, wait: false, draw: false })
  }

  /** Whether it knows where one begins to read. Until then it has no height, and so no rows to draw for nothing. */
  get hasPlace(): boolean {
    return this.isAt('in place')
  }

  /** Whether all that is in view stands there. */
  get isInView(): boolean {
    return this.isAt('in view')
  }

  /** Whether rows come beyond the view, too. */
  get goesBeyond(): boolean {
    return this.isAt('beyond the view')
  }

  /** From now on each row is drawn as soon as it comes. */
  get isOver(): boolean {
    return this.isAt('over')
  }

  get isDrawing(): boolean {
    return this.#waiting.size > 0
  }

  /** Until it's the turn of this row. */
  wait(place: Element, draw: () => void): () => void {
    this.#waiting.set(place, draw)
    return () => this.#waiting.delete(place)
  }

  /** A row with each picture. */
  draw({ isAtEnd, isStill, over }: Drawing): () => void {
    let picture = 0
    let drawnAt = 0
    const next = () => {
      if (this.isOver) return over()
      picture = requestAnimationFrame((now) => {
        const count = now - drawnAt < QUICK_MS ? 2 : 1
        if (!this.isInView || isStill()) {
          if (this.drawNext(isAtEnd(), count)) drawnAt = now
        }
        next()
      })
    }
    next()
    return () => cancelAnimationFrame(picture)
  }

  /** All that still waits beyond the view, for somebody who goes there. */
  end() {
    if (!this.isInView || this.isOver) return
    this.step = steps.indexOf('over')
    this.drawRows([...this.#waiting.keys()])
  }

  private isAt = (step: (typeof steps)[number]): boolean => this.step >= steps.indexOf(step)

  private drawNext(isAtEnd: boolean, count: number): boolean {
    const places = [...this.#waiting.keys()].sort(inOrder)
    if (places.length) {
      this.#rested = 0
      this.drawRows(isAtEnd ? places.slice(-count) : places.slice(0, count))
    } else if (this.#rested < SETTLING) this.#rested += 1
    else {
      this.#rested = 0
      this.step += 1
    }
    return places.length > 0
  }

  private drawRows(places: readonly Element[]) {
    const rows = places.map((place) => this.#waiting.get(place))
    flushSync(() => {
      for (const draw of rows) draw?.()
    })
  }
}

const inOrder = (one: Element, other: Element) =>
  one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1

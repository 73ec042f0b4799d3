import { makeAutoObservable } from 'mobx'
import { flushSync } from 'react-dom'

/** A phone that has time left in a picture draws the next row in it, too. */
const DRAWING_MS = 4
/** So many pictures after the last row, all have found their place. */
const SETTLING = 2

/** What a list that opens has come to. */
const steps = ['put in', 'in place', 'in view'] as const
/** So far beyond the view its rows are there at last; and about one of them. */
const [BEYOND, FURTHER] = [500, 100]

interface Drawing {
  /** Then the rows come from below, else from above. */
  isAtEnd: () => boolean
  /** Beyond the view rows come only then. */
  isStill: () => boolean
  over: () => void
}

/**
 * Which rows of a list that opens are drawn by now. Each one takes its place at once, and most of them stay empty for a
 * moment: all of them in one picture would hold a slow phone for a quarter of a second. Once they are seen, none is empty:
 * a message that comes, or a card that pushes the others away, would leave a hole.
 */
export class FirstRows {
  /** So far beyond the view there are rows, too. */
  beyond: number
  private step: number
  #rested = SETTLING
  readonly #waiting = new Map<Element, () => void>()
  readonly #drawn = new Set<string>()

  /** `isCovered`: nobody sees the list yet. Else all is there at once. */
  constructor(isCovered: boolean) {
    this.step = isCovered ? 0 : steps.indexOf('in view')
    this.beyond = isCovered ? 0 : BEYOND
    makeAutoObservable(this, { isDrawing: false, isDrawn: false, wait: false, draw: false })
  }

  /** Whether it knows where one begins to read. Until then it has no height, and so no rows to draw for nothing. */
  get hasPlace(): boolean {
    return this.isAt('in place')
  }

  /** Whether all that is in view stands there. From now on each row is drawn as soon as it comes. */
  get isInView(): boolean {
    return this.isAt('in view')
  }

  get isOver(): boolean {
    return this.beyond >= BEYOND
  }

  get isDrawing(): boolean {
    return this.#waiting.size > 0
  }

  /**
   * Whether this row isn't to wait. One that was drawn stays so: a high row above pushes those below it out of the view for
   * a picture, and if they came back empty they would push that one out, again and again.
   */
  isDrawn(key: string): boolean {
    return this.isInView || this.#drawn.has(key)
  }

  /** Until it's the turn of this row. */
  wait(key: string, place: Element, draw: () => void): () => void {
    this.#waiting.set(place, () => {
      this.#drawn.add(key)
      draw()
    })
    return () => this.#waiting.delete(place)
  }

  /** A row with each picture, or as many as a quick phone draws in it. */
  draw({ isAtEnd, isStill, over }: Drawing): () => void {
    let picture = 0
    const next = () => {
      if (this.isOver) return over()
      picture = requestAnimationFrame(() => {
        if (!this.isInView) this.drawNext(isAtEnd())
        else if (isStill()) this.goFurther()
        next()
      })
    }
    next()
    return () => cancelAnimationFrame(picture)
  }

  /** All that is still missing beyond the view, for somebody who goes there. */
  end() {
    if (this.isInView) this.beyond = BEYOND
  }

  private goFurther() {
    this.beyond = Math.min(BEYOND, this.beyond + FURTHER)
  }

  private isAt = (step: (typeof steps)[number]): boolean => this.step >= steps.indexOf(step)

  private drawNext(isAtEnd: boolean) {
    const places = [...this.#waiting.keys()].sort(inOrder)
    if (places.length) {
      this.#rested = 0
      const end = performance.now() + DRAWING_MS
      for (const place of isAtEnd ? places.reverse() : places) {
        flushSync(() => this.#waiting.get(place)?.())
        if (performance.now() >= end) return
      }
    } else if (this.#rested < SETTLING) this.#rested += 1
    else {
      this.#rested = 0
      this.step += 1
    }
  }
}

const inOrder = (one: Element, other: Element) =>
  one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1

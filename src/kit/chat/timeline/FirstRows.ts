import { makeAutoObservable } from 'mobx'

/**
 * The part of the view that is filled with each picture. None with the first: to put a list in takes as long as some of
 * its rows. And then a single row, whose kind may never have been drawn before.
 */
const HEIGHTS = [0, 0.1, 0.3, 0.5, 0.75, 1]
/** Two pictures later the last of them has found its place. */
const DRAWN = HEIGHTS.length + 1
/** And then those just beyond the view. */
const ALL_STEPS = DRAWN + 4

/** How much of a list is drawn by now. All its first rows in one picture would hold a slow phone for a quarter of a second. */
export class FirstRows {
  private step: number

  /** `isCovered`: nobody sees the list yet. Else all is there at once. */
  constructor(isCovered: boolean) {
    this.step = isCovered ? 0 : ALL_STEPS
    makeAutoObservable(this)
  }

  get hasBegun(): boolean {
    return this.step > 1
  }

  /** The part of its height that the list has, and fills. */
  get height(): number {
    return HEIGHTS[this.step] ?? 1
  }

  /** Whether all that is in view stands there. */
  get isInView(): boolean {
    return this.step >= DRAWN
  }

  /** The part that is drawn of what lies beyond the view. */
  get beyond(): number {
    return Math.max(0, this.step - DRAWN) / (ALL_STEPS - DRAWN)
  }

  /** Draws a little more with each picture, and beyond the view only while the list `isStill`. */
  draw(isStill: () => boolean): () => void {
    let picture = 0
    const next = () => {
      if (this.step === ALL_STEPS) return
      picture = requestAnimationFrame(() => {
        if (!this.isInView || isStill()) this.drawMore()
        next()
      })
    }
    next()
    return () => cancelAnimationFrame(picture)
  }

  private drawMore() {
    this.step += 1
  }
}

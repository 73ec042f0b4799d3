import { makeAutoObservable } from 'mobx'

/** A phone that needed no longer for the last picture can draw more in the next one. */
const QUICK_MS = 25
/** Parts of the view: about one row, whose kind may never have been drawn before, and as many as a quick phone takes. */
const [LEAST, MOST] = [0.15, 0.25]
/** So many pictures after the last row in view, all have found their place. */
const SETTLING = 2

/** How much of a list is drawn by now. All its first rows in one picture would hold a slow phone for a quarter of a second. */
export class FirstRows {
  /**
   * The part of its height that the list has, and fills. None with the first picture: to put a list in takes as long as
   * some of its rows.
   */
  height: number
  /** The part that is drawn of what lies beyond the view. */
  beyond: number
  private settled: number

  /** `isCovered`: nobody sees the list yet. Else all is there at once. */
  constructor(isCovered: boolean) {
    this.height = isCovered ? 0 : 1
    this.beyond = this.height
    this.settled = isCovered ? 0 : SETTLING
    makeAutoObservable(this)
  }

  /** Whether all that is in view stands there. */
  get isInView(): boolean {
    return this.settled >= SETTLING
  }

  /** Draws a little more with each picture, and beyond the view only while the list `isStill`. */
  draw(isStill: () => boolean): () => void {
    let picture = 0
    let last = 0
    const next = () => {
      if (this.beyond === 1) return
      picture = requestAnimationFrame((now) => {
        const isQuick = now - last < QUICK_MS
        last = now
        if (!this.isInView || isStill()) this.drawMore(isQuick ? MOST : LEAST)
        next()
      })
    }
    next()
    return () => cancelAnimationFrame(picture)
  }

  private drawMore(part: number) {
    if (this.height < 1) this.height = Math.min(1, this.height + part)
    else if (!this.isInView) this.settled += 1
    else this.beyond = Math.min(1, this.beyond + part)
  }
}

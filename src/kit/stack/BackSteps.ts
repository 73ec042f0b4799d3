import { nextPicture } from '#core/async/painted.ts'

/** A step that the browser never reports must not hold an answer for ever. */
const LOST_STEP_MS = 500
/** On a busy phone one that was given up may still come. */
const LATE_STEP_MS = 5000

interface Listener {
  /** The user went back. */
  back(): void
  /** The browser shows another path than the one that the layers stand on. */
  left(): void
}

const stepsHere = (): number => (history.state as { layers?: number } | null)?.layers ?? 0

/**
 * Keeps one history entry for each open layer, so that the browser's Back closes a layer and doesn't leave the page.
 * All of them have the address of the page below. Steps that are left over from before a reload are taken back.
 */
export class BackSteps {
  private readonly listener: Listener
  private wanted = 0
  private path = location.pathname
  private travel: { promise: Promise<void>; done: () => void } | undefined
  private lateUntil = 0
  /** Of the user's steps, those that nobody has heard of yet. */
  private pending = 0

  constructor(listener: Listener) {
    this.listener = listener
    addEventListener('popstate', this.arrived)
    this.settle()
  }

  stop() {
    removeEventListener('popstate', this.arrived)
    this.travel?.done()
  }

  /** Resolves when the browser stands where it should; only then may a new path be entered. */
  async keep(count: number): Promise<void> {
    if (this.wanted === 0) this.path = location.pathname
    this.wanted = count
    this.settle()
    while (this.travel) await this.travel.promise
  }

  private settle() {
    if (this.travel) return
    const here = stepsHere()
    for (let step = here + 1; step <= this.wanted; step++) history.pushState({ ...history.state, layers: step }, '')
    if (here > this.wanted) this.go(this.wanted - here)
  }

  private go(steps: number) {
    const { promise, resolve } = Promise.withResolvers<void>()
    const timer = setTimeout(() => {
      // A copied or restored tab may say that there are steps below it, and have none.
      history.replaceState({ ...history.state, layers: this.wanted }, '')
      this.lateUntil = performance.now() + LATE_STEP_MS
      this.travel?.done()
    }, LOST_STEP_MS)
    const done = () => {
      clearTimeout(timer)
      this.travel = undefined
      resolve()
    }
    this.travel = { promise, done }
    history.go(steps)
  }

  private readonly arrived = () => {
    const isLate = performance.now() < this.lateUntil
    this.lateUntil = 0
    if (this.travel) this.travel.done()
    // Taken for the user's, it would close what he has just opened.
    else if (isLate && location.pathname === this.path) this.settle()
    else if (this.wanted > 0 && location.pathname !== this.path) this.listener.left()
    else if (stepsHere() < this.wanted) return void this.goBack()
    this.settle()
  }

  /** What a tap of the same moment is about to open is meant, and not the page below it. */
  private async goBack() {
    const open = this.wanted - this.pending
    this.pending += 1
    await nextPicture()
    this.pending -= 1
    // A page that has closed by itself meanwhile was meant, too.
    if (this.wanted >= open) this.listener.back()
    this.settle()
  }
}

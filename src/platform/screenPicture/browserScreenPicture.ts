/*
 * Watches the page for whatever may change its look, and paints it into a PNG on request.
 * Listeners and a mutation observer raise one flag; each drawing lowers it at the start, so that a
 * change during the painting raises it again. A finger or recent scrolling makes the painting give
 * up. The drawings of the last finished picture are kept for the next one.
 */
import { type Drawings, paintPage } from './paintPage.ts'
import type { ScreenPicture, WatchedScreen } from './ScreenPicture.ts'

/** A list runs on for a while after the finger has left it. */
const STILL_MS = 200
const CHANGES = ['scroll', 'input', 'change', 'load', 'transitionend', 'animationend']

export const browserScreenPicture: ScreenPicture = { watch: async () => new BrowserScreen() }

class BrowserScreen implements WatchedScreen {
  #isChanged = true
  #fingers = 0
  #scrolledAt = Number.NEGATIVE_INFINITY
  #drawings: Drawings = new Map()
  readonly #listening = new AbortController()
  readonly #mutations = new MutationObserver(() => {
    this.#isChanged = true
  })

  constructor() {
    const options = { capture: true, passive: true, signal: this.#listening.signal }
    const change = () => {
      this.#isChanged = true
    }
    for (const type of CHANGES) document.addEventListener(type, change, options)
    addEventListener('resize', change, options)
    document.addEventListener(
      'scroll',
      () => {
        this.#scrolledAt = performance.now()
      },
      options,
    )
    const count = (event: Event) => {
      // `touches` holds the fingers still on the glass: when one of two lifts, 1 remains.
      this.#fingers = (event as TouchEvent).touches.length
    }
    document.addEventListener(
      'touchstart',
      (event) => {
        count(event)
        // A row that its list took away while it was scrolled hears of the end, and nobody above it.
        for (const type of ['touchend', 'touchcancel']) event.target?.addEventListener(type, count, options)
      },
      options,
    )
    this.#mutations.observe(document.documentElement, {
      subtree: true,
      childList: true,
      attributes: true,
      characterData: true,
    })
  }

  isTouched = () => this.#fingers > 0 || performance.now() - this.#scrolledAt < STILL_MS

  hasChanged = () => {
    // Records wait for the observer's callback. Taking them here counts a change made a moment
    // ago.
    if (this.#mutations.takeRecords().length) this.#isChanged = true
    return this.#isChanged
  }

  async draw(scale: number): Promise<Uint8Array<ArrayBuffer> | undefined> {
    // Both are cleared before the painting: if cleared after it, a change made meanwhile would be
    // lost.
    this.#mutations.takeRecords()
    this.#isChanged = false
    const canvas = new OffscreenCanvas(Math.ceil(innerWidth * scale), Math.ceil(innerHeight * scale))
    // Without it each picture is fetched back from the graphics processor, and the page waits for that.
    const brush = canvas.getContext('2d', { willReadFrequently: true })!
    brush.scale(scale, scale)
    const mustStop = () => this.isTouched() || this.#listening.signal.aborted
    const drawings = await paintPage(brush, this.#drawings, mustStop)
    if (!drawings) {
      // No picture came of it, so the change is still owed. The older drawings stay for the next
      // try.
      this.#isChanged = true
      return undefined
    }
    this.#drawings = drawings
    const png = await canvas.convertToBlob({ type: 'image/png' })
    return new Uint8Array(await png.arrayBuffer())
  }

  end() {
    // One signal removes all the listeners, those on touched elements too, and stops a painting
    // under way.
    this.#listening.abort()
    this.#mutations.disconnect()
  }
}

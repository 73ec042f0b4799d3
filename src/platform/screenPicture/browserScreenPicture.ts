import { snapdom } from '@zumer/snapdom'
import { liftOverlays } from './liftOverlays.ts'
import type { ScreenPicture, WatchedScreen } from './ScreenPicture.ts'

/** A list runs on for a while after the finger has left it. */
const STILL_MS = 200
/** What lies below an open page: the home alone would cost more than all that is seen. */
const COVERED = ':has(~ dialog[open][data-covers])'
/** Whoever has a code that was sent to the user can act in his name. The boxes that show its digits stand before the field. */
const SECRET = 'input:is([type="password"], [autocomplete="one-time-code"])'
const CHANGES = ['scroll', 'input', 'change', 'load', 'transitionend', 'animationend']

export const browserScreenPicture: ScreenPicture = { watch: async () => new BrowserScreen() }

class BrowserScreen implements WatchedScreen {
  #isChanged = true
  #fingers = 0
  #scrolledAt = Number.NEGATIVE_INFINITY
  #isDrawing = false
  /** What has been written anew, as it was before. Drawing tries shorter texts, and then puts back the old ones. */
  readonly #texts = new Map<Node, string | null>()
  readonly #listening = new AbortController()
  readonly #mutations = new MutationObserver((records) => this.#see(records))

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
    for (const type of ['touchstart', 'touchend', 'touchcancel'] as const) {
      document.addEventListener(
        type,
        ({ touches }) => {
          this.#fingers = touches.length
        },
        options,
      )
    }
    this.#mutations.observe(document.documentElement, {
      subtree: true,
      childList: true,
      attributes: true,
      characterData: true,
      characterDataOldValue: true,
    })
  }

  isTouched = () => this.#fingers > 0 || performance.now() - this.#scrolledAt < STILL_MS

  hasChanged = () => {
    this.#see(this.#mutations.takeRecords())
    return this.#isChanged
  }

  async draw(scale: number): Promise<Uint8Array<ArrayBuffer> | undefined> {
    this.#see(this.#mutations.takeRecords())
    this.#isChanged = false
    this.#isDrawing = true
    try {
      const [width, height] = [Math.ceil(innerWidth * scale), Math.ceil(innerHeight * scale)]
      const picture = await snapdom(document.body, {
        clip: 'viewport',
        width,
        height,
        dpr: 1,
        // Else a finger that comes meanwhile has to wait for the whole picture.
        fast: false,
        plugins: [liftOverlays],
        exclude: [COVERED, SECRET, `:has(+ ${SECRET})`],
        backgroundColor: getComputedStyle(document.body).backgroundColor,
      })
      // What comes now holds the page up in one piece.
      if (this.isTouched()) {
        this.#isChanged = true
        return undefined
      }
      const png = await picture.toBlob({ format: 'png' })
      return new Uint8Array(await png.arrayBuffer())
    } finally {
      this.#isDrawing = false
    }
  }

  end() {
    this.#listening.abort()
    this.#mutations.disconnect()
  }

  #see(records: readonly MutationRecord[]) {
    for (const { type, target, oldValue } of records) {
      if (type !== 'characterData') this.#isChanged = true
      else if (!this.#texts.has(target)) this.#texts.set(target, oldValue)
    }
    if (this.#isDrawing) return
    for (const [text, before] of this.#texts) if (text.nodeValue !== before) this.#isChanged = true
    this.#texts.clear()
  }
}

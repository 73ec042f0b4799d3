/*
 * Decides from the stream of frame ratings when a page is taken without a tap. seen() counts good
 * frames in a row; at three it arms a short timer, after a look for paper if the input has a check
 * for it, and the timer calls take(). The thumbnail of a kept page can serve as the reference, and
 * taking by itself then rests until the view differs enough. ScanCameraState calls startAnew()
 * after a photo, and disarm() before one and when it lets the camera go.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ScanQualityResult } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { neutralQuality, viewDifference } from './frameQuality.ts'
import type { ScanCameraInput } from './ScanCameraInput.ts'

const STEADY = 3
const ARM_MS = 350
const PAPER_VALID_MS = 2000
const NO_PAPER_PAUSE_MS = 800
const LONGEST_PAPER_CHECK_MS = 2000

interface Takes {
  isCapturing(): boolean
  snapshot(): Promise<Blob | undefined>
  take(): void
}

/** What the camera sees, and whether the moment has come to take it. */
export class ScanView extends InApp {
  latest: ScanQualityResult = neutralQuality
  /** Good frames in a row. */
  steadyFrames = 0
  /** In a moment the page is taken. */
  armed = false
  /** Something else than the last page that was kept. */
  viewChanged = true
  noPaper = false
  /** A frame that wasn't dark has been seen: the lens is open. */
  lightSeen = false
  autoCapture: boolean
  private paperSeen = false
  #paperCheckedAt = 0
  private isPaperChecked = false
  #reference: Uint8Array | undefined
  #cancelArm = () => {}
  readonly #input: ScanCameraInput
  readonly #takes: Takes
  readonly #clock = this.app.platform.clock
  readonly #haptics = this.app.platform.haptics

  constructor(app: App, input: ScanCameraInput, takes: Takes) {
    super(app)
    this.#input = input
    this.#takes = takes
    this.autoCapture = input.autoCapture
    makeState(this, {
      latest: observableRef,
      // It depends on the time.
      isPaperRecent: false,
    })
  }

  get isSteady(): boolean {
    return this.steadyFrames >= STEADY
  }

  /**
   * A sheet seen at 5000 ms counts until 6999 ms, then a new look is due. Without a paperCheck
   * this is true.
   */
  get isPaperRecent(): boolean {
    return !this.#input.paperCheck || (this.paperSeen && this.now() - this.#paperCheckedAt < PAPER_VALID_MS)
  }

  seen(result: ScanQualityResult) {
    // Taken before the count changes, so that the phone is felt once on reaching three good frames
    // and not on the later ones.
    const wasSteady = this.isSteady
    const { blurTier, lightingTier, thumbnail } = result
    const isSharp = blurTier === 'excellent' || blurTier === 'good'
    const isGood = isSharp && lightingTier !== 'tooDark' && lightingTier !== 'tooBright'
    this.latest = result
    if (lightingTier !== 'tooDark') this.lightSeen = true
    if (!this.viewChanged && thumbnail && this.#reference) {
      if (viewDifference(thumbnail, this.#reference) > (this.#input.sameViewMax ?? 0)) this.viewIsNew()
    }
    // Runs 1, 2, 3, 4, 5, 5, and a single bad frame brings it back to 0.
    this.steadyFrames = isGood ? Math.min(5, this.steadyFrames + 1) : 0
    if (this.isSteady && !wasSteady) this.#haptics.selection()
    if (this.mayArm) {
      if (this.isPaperRecent) this.arm()
      else void this.lookForPaper()
    } else if (!this.isSteady) this.disarm()
  }

  toggleAuto() {
    this.#haptics.selection()
    this.autoCapture = !this.autoCapture
    if (!this.autoCapture) this.disarm()
  }

  disarm() {
    this.#cancelArm()
    this.armed = false
  }

  /** The same page must not be taken twice by itself. */
  keptPage(thumbnail: Uint8Array | undefined) {
    // With 0 or no sameViewMax, viewChanged stays true, so the next page may follow at once.
    if (!this.#input.sameViewMax || !thumbnail) return
    this.#reference = thumbnail
    this.viewChanged = false
  }

  viewIsNew() {
    this.viewChanged = true
    // The verdict on paper was about the old view and has to be won again.
    this.noPaper = false
    this.paperSeen = false
    this.#input.onEvent?.('view_changed', {})
  }

  startAnew() {
    this.steadyFrames = 0
    this.noPaper = false
    this.paperSeen = false
  }

  private get mayArm(): boolean {
    return this.isSteady && this.autoCapture && !this.#takes.isCapturing() && !this.armed && this.viewChanged
  }

  private arm() {
    this.armed = true
    this.#cancelArm = this.#clock.after(ARM_MS, () => {
      // Asked again, as steadiness may be lost or a photo begun in the 350 ms since arming.
      const isRight = this.isSteady && !this.#takes.isCapturing()
      this.disarm()
      if (isRight) this.#takes.take()
    })
  }

  /**
   * Runs one look at a time and waits 800 ms after a no. A missing snapshot, a failing check or
   * 2000 ms without a verdict counts as yes. seen() comes here only if there is a paperCheck.
   */
  private async lookForPaper(): Promise<void> {
    const isTooEarly = this.noPaper && this.now() - this.#paperCheckedAt < NO_PAPER_PAUSE_MS
    if (this.isPaperChecked || isTooEarly) return
    this.isPaperChecked = true
    const startedAt = this.now()
    const frame = await this.#takes.snapshot().catch(() => undefined)
    // A check that fails holds nobody up.
    const look = frame ? this.#input.paperCheck!(frame).catch(() => true) : Promise.resolve(true)
    const isSeen = await Promise.race([look, this.#clock.wait(LONGEST_PAPER_CHECK_MS).then(() => true)])
    runInAction(() => {
      this.isPaperChecked = false
      this.#paperCheckedAt = this.now()
      this.paperSeen = isSeen
      this.noPaper = !isSeen
      this.#input.onEvent?.('paper', { yes: isSeen, ms: this.now() - startedAt })
      // The view may have become unsteady during the look, so mayArm is asked once more.
      if (isSeen && this.mayArm) this.arm()
    })
  }

  private now(): number {
    return this.#clock.now().getTime()
  }
}

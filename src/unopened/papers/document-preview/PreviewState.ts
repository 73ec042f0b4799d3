import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ImagePreprocessingService } from '#core/photos/ImagePreprocessingService.ts'

const STEP_MS = 500
const SLOW_STEP_MS = 300
const STEPS = [
  'Analyzing document...',
  'Detecting content...',
  'Processing pixels...',
  'Enhancing contrast...',
  'Whitening paper...',
  'Darkening text...',
  'Optimizing colors...',
  'Sharpening details...',
  'Final touches...',
]

/** A photographed paper while its clean copy is made. */
export class PreviewState extends InApp {
  isProcessing = true
  /** In percent. Nobody knows how far the work is: it tells that something happens, and waits below 100 for the end. */
  progress = 0
  status = 'Preparing...'
  /** The clean copy. Missing when there is none, or it could not be made. */
  enhanced: Blob | undefined = undefined
  readonly #photo: Blob
  readonly #clock = this.app.platform.clock
  readonly #enhancer = this.app.get(ImagePreprocessingService)

  constructor(app: App, photo: Blob) {
    super(app)
    this.#photo = photo
    makeState(this, { enhanced: observableRef })
  }

  /** Answers what ends it with the page. */
  start(): () => void {
    let isShown = true
    void this.run(() => isShown)
    return () => {
      isShown = false
    }
  }

  private async run(isShown: () => boolean): Promise<void> {
    let isWorking = true
    void this.playProgress(() => isWorking && isShown())
    const { file } = await this.#enhancer.preprocessDocument(this.#photo)
    isWorking = false
    for (const [progress, status, ms] of [
      [95, 'Finalizing...', 100],
      [100, 'Complete!', 200],
    ] as const) {
      if (!isShown()) return
      this.tell(progress, status)
      await this.#clock.wait(ms)
    }
    if (isShown()) this.end(file === this.#photo ? undefined : file)
  }

  private async playProgress(isWanted: () => boolean): Promise<void> {
    for (const [at, status] of STEPS.entries()) {
      if (!isWanted()) return
      this.tell(5 + at * 10, status)
      await this.#clock.wait(STEP_MS)
    }
    for (let progress = 86; progress <= 95 && isWanted(); progress++) {
      this.tell(progress, 'Almost done...')
      await this.#clock.wait(SLOW_STEP_MS)
    }
  }

  private tell(progress: number, status: string) {
    this.progress = progress
    this.status = status
  }

  private end(enhanced: Blob | undefined) {
    this.enhanced = enhanced
    this.isProcessing = false
  }
}

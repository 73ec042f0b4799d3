/*
 * Runs one scanning session from the opening of the camera to a single answer with file paths.
 * Ratings of the live picture go to ScanView, which calls capture() when the moment is right;
 * capture() shoots, stores the photo, has it checked and starts the measuring again. In single
 * mode one accepted page ends the session, while in multi-page mode checks run in the background
 * and finish() waits for them. The phase and #run are looked at again after waits, because the
 * user may have left or the app been hidden meanwhile.
 */
import { observableRef, observableShallow, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { type CameraSize, cameraSizes, type LiveCamera } from '#platform/camera/Camera.ts'
import type { Platform } from '#platform/Platform.ts'
import { RealTimeQualityService } from './RealTimeQualityService.ts'
import type { ScanCameraInput } from './ScanCameraInput.ts'
import { ScanView } from './ScanView.ts'

interface ScannedPage {
  readonly path: string
  readonly photo: Blob
}

interface ScanNote {
  readonly key: string
  readonly n?: number
  readonly isWarning: boolean
}

/**
 * Six tries have five pauses between them, doubling from 300 to 4800 ms, 9.3 seconds in all.
 */
const TRIES = 6
const FIRST_PAUSE_MS = 300
const LONGEST_SHOT_MS = 8000
const FLASH_MS = 140

/** A camera that helps to take readable pages. It answers once: what comes later is deleted. */
export class ScanCameraState {
  readonly view: ScanView
  phase: 'starting' | 'ready' | 'failed' | 'finished' = 'starting'
  /** Another try changes nothing until the user allows it. */
  isDenied = false
  camera: LiveCamera | undefined = undefined
  pages: ScannedPage[] = []
  isCapturing = false
  /** The photo is taken, and the user may move again. */
  isShotTaken = false
  isChecking = false
  isFlashing = false
  isLightOn = false
  note: ScanNote | undefined = undefined
  /** Rises with each refusal: the view trembles. */
  refusals = 0
  startedAt = 0
  readonly #input: ScanCameraInput
  readonly #phone: Platform
  readonly #files: PhotoFiles
  readonly #quality: RealTimeQualityService
  readonly #answer: (paths: readonly string[] | undefined) => void
  /**
   * Paths that onPage has been told of. They belong to the listener, so closing from outside
   * leaves these files alone.
   */
  readonly #handedOver = new Set<string>()
  readonly #checks = new Set<Promise<void>>()
  /**
   * Set when a check throws a page out, so that finish() can see whether that happened while it
   * waited.
   */
  private isPageDropped = false
  #video: HTMLVideoElement | undefined
  /**
   * Goes up with each open() and release(). An open() that finds another number after a wait is
   * out of date and gives up.
   */
  #run = 0
  private cancelNote = () => {}

  constructor(app: App, input: ScanCameraInput, answer: (paths: readonly string[] | undefined) => void) {
    this.#input = input
    this.#phone = app.platform
    this.#files = app.get(PhotoFiles)
    this.#answer = answer
    // The view comes first because the service is handed its seen(). The callbacks read #quality
    // only when called, by which time it is set.
    this.view = new ScanView(app, input, {
      isCapturing: () => this.isCapturing,
      snapshot: () => this.#quality.snapshot(),
      take: () => void this.capture(),
    })
    this.#quality = new RealTimeQualityService(this.view.seen)
    makeState(this, { view: false, camera: observableRef, pages: observableShallow, note: observableRef })
  }

  get isMultiPage(): boolean {
    return this.#input.maxPages !== undefined
  }

  /** The answer ends it. */
  start(): () => void {
    void this.open()
    const stopHearing = this.#phone.lifecycle.onChange((state) => {
      if (this.phase === 'finished') return
      if (state === 'hidden') this.release()
      else void this.open()
    })
    return () => {
      stopHearing()
      this.cancelNote()
      // Whoever closes it from outside wants no more pages than he has.
      const own = this.phase === 'finished' ? [] : this.pages.filter(({ path }) => !this.#handedOver.has(path))
      // After an answer nothing is deleted here, as the receiver has the paths. Otherwise, of
      // pages a, b and c with a and b already told to onPage, only c goes.
      for (const { path } of own) void this.#files.delete(path)
      runInAction(() => {
        // A photo that is still being written finds this phase afterwards, and keep() deletes its
        // file.
        this.phase = 'finished'
      })
      this.release()
    }
  }

  /** The view shows the live picture here. */
  shownIn(video: HTMLVideoElement) {
    this.#video = video
    this.#quality.start(video)
  }

  async open(): Promise<void> {
    this.#run += 1
    const run = this.#run
    this.phase = 'starting'
    this.view.lightSeen = false
    this.startedAt = this.now()
    let isDenied = false
    let size: CameraSize = this.#input.size ?? 'max'
    for (let attempt = 1; attempt <= TRIES; attempt++) {
      if (attempt > 1) await this.#phone.clock.wait(FIRST_PAUSE_MS * 2 ** (attempt - 2))
      if (run !== this.#run) return
      // It rejects when the line has lost its file, and the next try fetches that anew.
      const opened = await this.#phone.camera.openAs(size).catch(() => 'busy' as const)
      if (run !== this.#run) {
        // Nobody else holds this late camera, so it has to be stopped here or it would stay on.
        if (typeof opened === 'object') opened.stop()
        return
      }
      if (typeof opened === 'object') {
        runInAction(() => {
          this.camera = opened
          this.phase = 'ready'
          this.startedAt = this.now()
        })
        this.tell('ready', { attempt, resolution: size })
        return
      }
      this.tell('open_failed', { attempt, error: opened })
      isDenied = opened === 'denied'
      if (opened === 'denied' || opened === 'missing') break
      // Only tooLarge moves on to the next entry of cameraSizes. After the last one lower is
      // undefined, and the same size is tried again.
      const lower = cameraSizes[cameraSizes.indexOf(size) + 1]
      if (opened === 'tooLarge' && lower) {
        this.tell('resolution_down', { from: size, to: lower })
        size = lower
      }
    }
    runInAction(() => {
      this.isDenied = isDenied
      this.phase = 'failed'
    })
  }

  async capture(): Promise<void> {
    const { camera } = this
    if (!camera || this.isCapturing || this.phase !== 'ready') return
    this.view.disarm()
    this.isCapturing = true
    this.isShotTaken = false
    this.note = undefined
    // Read before the shot: resume() resets the steadiness, and the thumbnail must show the view
    // that was photographed.
    const { isSteady } = this.view
    const { thumbnail } = this.view.latest
    const startedAt = this.now()
    this.#quality.stop()
    try {
      // Without a photo shoot() has already shown the note, cleared isCapturing and begun to open
      // the camera again, so nothing is left to do.
      const photo = await this.shoot(camera, isSteady, startedAt)
      if (photo) await this.keep(photo, isSteady, thumbnail, startedAt)
      else return
    } catch (error) {
      AppLogger.error('❌ [ModernScanCamera] capture', error)
    }
    if (this.phase === 'ready') return this.resume(camera)
    // The camera was opened anew meanwhile: it begins by itself, but takes no photo while another seems under way.
    runInAction(() => {
      this.isCapturing = false
    })
  }

  /** What was taken goes to whoever has opened the camera, once all of it is checked. */
  async finish(): Promise<void> {
    if (this.phase === 'finished') return
    this.isPageDropped = false
    // Pages are checked while the next ones are taken. If a check refuses one during this wait, no
    // answer is given and the camera stays open.
    if (this.#checks.size > 0) {
      this.isChecking = true
      await Promise.all(this.#checks)
      runInAction(() => {
        this.isChecking = false
      })
      // He may want to take that page again.
      if (this.isPageDropped) return
    }
    this.end(this.pages.map(({ path }) => path))
  }

  leave(): void {
    if (this.isMultiPage && this.pages.length > 0) void this.finish()
    else this.end([])
  }

  async toggleLight(): Promise<void> {
    this.isLightOn = !this.isLightOn
    await this.camera?.light?.(this.isLightOn).catch((error) => AppLogger.error('❌ [ModernScanCamera] flash', error))
  }

  /**
   * Takes one photo, with the focus held if the view was steady, and gives up after
   * LONGEST_SHOT_MS. Undefined means that the camera hung and is being opened anew.
   */
  private async shoot(camera: LiveCamera, isSteady: boolean, startedAt: number): Promise<Blob | undefined> {
    let [isFixed, lockedAt] = [false, startedAt]
    const take = async () => {
      isFixed = isSteady && (await camera.hold(true).catch(() => false))
      lockedAt = this.now()
      return camera.takePhoto()
    }
    // A camera may answer neither the one nor the other.
    const photo = await Promise.race([take(), this.#phone.clock.wait(LONGEST_SHOT_MS)])
    // The wait won the race. A photo that still arrives from take() is dropped, since the race is
    // already settled.
    if (!photo) {
      this.tell('capture_stuck', { ms: this.now() - startedAt })
      this.refuse({ key: 'camera.stuck', isWarning: true })
      this.release()
      runInAction(() => {
        this.isCapturing = false
      })
      void this.open()
      return undefined
    }
    this.#phone.haptics.light()
    const ms = this.now() - startedAt
    this.tell('photo', { ms, focus_fixed: isFixed, lock_ms: lockedAt - startedAt, shot_ms: this.now() - lockedAt })
    runInAction(() => {
      this.isShotTaken = true
      this.isFlashing = true
    })
    this.#phone.clock.after(
      FLASH_MS,
      () =>
        void runInAction(() => {
          this.isFlashing = false
        }),
    )
    return photo
  }

  /** On the phone's disk before the user is told that it is there. */
  private async keep(photo: Blob, isSteady: boolean, thumbnail: Uint8Array | undefined, startedAt: number) {
    const path = `scans/scan_${crypto.randomUUID()}.jpg`
    await this.#files.write(path, photo)
    // The user may have left during the write; the answer is out by then, and no one would know of
    // the file.
    if (this.phase === 'finished') return this.#files.delete(path)
    if (!this.isMultiPage) return this.keepOnly({ path, photo }, isSteady, startedAt)
    const page: ScannedPage = { path, photo }
    runInAction(() => {
      this.pages.push(page)
      this.view.keptPage(thumbnail)
    })
    this.show({ key: 'camera.page_saved', n: this.pages.length, isWarning: false })
    this.tell('kept', { page: this.pages.length, ms: this.now() - startedAt, bytes: photo.size })
    // The callback of finally() runs later than these two statements, so check is assigned and in
    // the set before it is taken out.
    const check = this.checkKept(page, isSteady, startedAt).finally(() => this.#checks.delete(check))
    this.#checks.add(check)
    // The last page's check must be in #checks by now, or finish() would answer without waiting
    // for it.
    if (this.pages.length >= this.#input.maxPages!) void this.finish()
  }

  private async keepOnly({ path, photo }: ScannedPage, isSteady: boolean, startedAt: number): Promise<void> {
    // With a single page the check comes before the answer, as the answer ends the camera. A check
    // that fails counts as no refusal.
    if (this.#input.pageCheck) {
      this.isChecking = true
      const isRefused = await this.#input.pageCheck(photo, isSteady).catch(() => false)
      runInAction(() => {
        this.isChecking = false
      })
      if (isRefused) {
        this.refuse({ key: 'camera.shaken', isWarning: true })
        this.tell('not_kept', { ms: this.now() - startedAt })
        return this.#files.delete(path)
      }
    }
    if (this.phase === 'finished') return this.#files.delete(path)
    this.end([path])
  }

  private async checkKept(page: ScannedPage, isSteady: boolean, startedAt: number): Promise<void> {
    // Without a pageCheck the whole chain gives undefined, and a failing one gives false; both
    // keep the page.
    const isRefused = await this.#input.pageCheck?.(page.photo, isSteady).catch(() => false)
    // Looked up after the wait, because another refused page may have moved this one forward.
    const at = this.pages.indexOf(page)
    if (this.phase === 'finished' || at < 0) return
    if (!isRefused) {
      if (this.#input.onPage) this.#handedOver.add(page.path)
      return this.#input.onPage?.(page.path)
    }
    runInAction(() => {
      this.pages.splice(at, 1)
      this.isPageDropped = true
      // Without this the same sheet could not be taken by itself again, as keptPage() may have
      // marked its view as done.
      this.view.viewChanged = true
    })
    this.refuse({ key: 'camera.page_shaken', n: at + 1, isWarning: true })
    this.tell('not_kept', { page: at + 1, ms: this.now() - startedAt })
    await this.#files.delete(page.path)
  }

  private resume(camera: LiveCamera) {
    this.view.startAnew()
    void camera.hold(false).catch(() => {})
    if (this.#video) this.#quality.start(this.#video)
    this.isCapturing = false
    this.tell('ready_again', {})
  }

  private end(paths: readonly string[]) {
    if (this.phase === 'finished') return
    this.phase = 'finished'
    this.release()
    this.#answer(paths.length ? paths : undefined)
  }

  private release() {
    this.#run += 1
    this.view.disarm()
    this.#quality.stop()
    this.camera?.stop()
    this.camera = undefined
    this.isLightOn = false
  }

  private refuse(note: ScanNote) {
    this.#phone.haptics.heavy()
    this.refusals += 1
    this.show(note)
  }

  private show(note: ScanNote) {
    // The older note's timer must go, or a warning shown 1000 ms after page_saved would vanish
    // after 400 ms instead of 2600.
    this.cancelNote()
    this.note = note
    this.cancelNote = this.#phone.clock.after(
      note.isWarning ? 2600 : 1400,
      () =>
        void runInAction(() => {
          this.note = undefined
        }),
    )
  }

  private tell(name: string, fields: Readonly<Record<string, unknown>>) {
    this.#input.onEvent?.(name, fields)
  }

  private now(): number {
    return this.#phone.clock.now().getTime()
  }
}

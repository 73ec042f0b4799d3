import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import type { PhotoPlace, Point, Size } from '#core/photos/photoPlace.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import type { Sawaal } from '#data/desk/day-queries/SawaalDinPoora.ts'
import { PanAndPinch } from '#kit/photos/PanAndPinch.ts'
import { PhotoSight } from '#kit/photos/PhotoSight.ts'
import { glide } from './glide.ts'
import { between, type SawaalCam, type StageView, stageCamera } from './stageCamera.ts'

const TO_NEXT_MS = 380
const BACK_MS = 300
const LEAST_ZOOM = 0.5
const MOST_ZOOM = 8
/** A cell is read at two and a half times the screen's width. */
const LONGEST_SIDE = 2400
const UNTOUCHED: PhotoPlace = { scale: 1, x: 0, y: 0 }

/** The photo behind the sheet: it goes to the cell that is asked about, and back there after fingers have moved it. */
export class StageMotion extends InApp {
  question: Sawaal | undefined = undefined
  /** Others on the same photo. */
  others: readonly Sawaal[] = []
  isWholePage = false
  hasFailed = false
  readonly sight: PhotoSight
  readonly touch: PanAndPinch
  #free: StageView['free'] = { top: 0, bottom: 0, right: 0 }
  /** What the fingers have done to the camera's place. */
  #moved = UNTOUCHED
  #start: { readonly place: SawaalCam; share: number } | undefined
  #stopGlide = () => {}
  readonly #loader = this.app.get(ReviewPhotoLoader)
  readonly #worker = this.app.get(PhotoWorker)
  readonly #latest: LatestLoad

  constructor(app: App, onTap: (share: number) => void) {
    super(app)
    this.#latest = new LatestLoad(app.session)
    this.sight = new PhotoSight((photo, area) => {
      // After the phone has been turned the cell would lie elsewhere, perhaps outside.
      this.#moved = UNTOUCHED
      return this.placeIn(photo, area)
    })
    this.touch = new PanAndPinch(this.sight, {
      onTap: ({ x }: Point) => onTap(this.sight.area.width > 0 ? x / this.sight.area.width : 0.5),
      limit: (scale) => Math.min(this.camera.scale * MOST_ZOOM, Math.max(this.camera.scale * LEAST_ZOOM, scale)),
      hold: (place) => this.keepMoved(place),
    })
    makeState(this, { question: observableRef, others: observableRef, sight: false, touch: false, camera: false })
  }

  /** The question that is asked now, among all that lie on its photo. */
  ask(question: Sawaal, onThisPhoto: readonly Sawaal[]) {
    const old = this.question
    this.question = question
    this.others = onThisPhoto.filter(({ key }) => key !== question.key)
    const isOther = old?.key !== question.key
    if (old?.photoUrl !== question.photoUrl) {
      this.isWholePage = false
      this.jump()
      void this.load(question.photoUrl)
    } else if (isOther) {
      this.isWholePage = false
      this.travel(TO_NEXT_MS)
      this.lookAgain()
    }
  }

  toggleWholePage() {
    this.isWholePage = !this.isWholePage
    this.travel(TO_NEXT_MS)
    this.lookAgain()
  }

  /** The sheet has gone up or down, or the keyboard: what fingers have moved goes back to its place. */
  settle() {
    if (this.#moved !== UNTOUCHED) this.travel(BACK_MS)
    this.lookAgain()
  }

  keepClear(free: StageView['free']) {
    this.#free = free
    this.show()
  }

  /** A neighbour's photo, so that it is there when its turn comes. Only its bytes: a page takes fifty megabytes. */
  prepare(url: string | undefined) {
    if (url && url !== this.question?.photoUrl) this.#loader.load(url).catch(() => {})
  }

  end() {
    this.#latest.drop()
    this.#stopGlide()
    this.sight.end()
    this.question = undefined
  }

  get camera(): SawaalCam {
    const { photo, area } = this.sight
    return photo ? this.cameraIn(photo, area) : UNTOUCHED
  }

  /** Whatever he does with a photo that didn't open is another try. */
  private lookAgain() {
    if (this.hasFailed && this.question) void this.load(this.question.photoUrl)
  }

  private async load(url: string): Promise<void> {
    const stillCurrent = this.#latest.start()
    this.hasFailed = false
    this.sight.hide()
    const photo = await this.decoded(url)
    if (!stillCurrent()) return photo?.close()
    const isShown = photo !== undefined && (await this.sight.show(photo))
    if (!stillCurrent()) return
    runInAction(() => {
      this.hasFailed = !isShown
    })
  }

  /** The browser turns it upright by itself. */
  private async decoded(url: string): Promise<ImageBitmap | undefined> {
    if (!url) return undefined
    const open = async (retry: boolean) =>
      this.#worker.run('openForScreen', await this.#loader.load(url, { retry }), LONGEST_SIDE)
    try {
      // What is kept on the phone may be damaged.
      return (await open(false)) ?? (await open(true))
    } catch {
      return undefined
    }
  }

  private jump() {
    this.#stopGlide()
    this.#start = undefined
    this.#moved = UNTOUCHED
    this.show()
  }

  private travel(ms: number) {
    if (!this.sight.photo) return this.jump()
    this.#stopGlide()
    const start = { place: this.sight.place, share: 0 }
    this.#start = start
    this.#moved = UNTOUCHED
    this.#stopGlide = glide(ms, (share) => {
      start.share = share
      if (share === 1) this.#start = undefined
      this.show()
    })
  }

  private show() {
    const { photo, area } = this.sight
    if (photo && area.width > 0) this.sight.move(this.placeIn(photo, area))
  }

  private cameraIn(photo: Size, area: Size): SawaalCam {
    return stageCamera(photo, area, { free: this.#free, focus: this.isWholePage ? undefined : this.question?.box })
  }

  private placeIn(photo: Size, area: Size): PhotoPlace {
    const { scale, x, y } = this.cameraIn(photo, area)
    const moved = this.#moved
    const start = this.#start
    const goal = { scale: scale * moved.scale, x: x * moved.scale + moved.x, y: y * moved.scale + moved.y }
    return start ? between(start.place, goal, start.share) : goal
  }

  private keepMoved(place: PhotoPlace): PhotoPlace {
    this.#stopGlide()
    this.#start = undefined
    const { camera } = this
    const scale = place.scale / camera.scale
    this.#moved = { scale, x: place.x - camera.x * scale, y: place.y - camera.y * scale }
    return place
  }
}

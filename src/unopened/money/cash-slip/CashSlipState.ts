import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { PickedPhoto } from '#kit/photos/pickImage.tsx'
import { CashSlipForm, type TypedSlip } from '#unopened/money/cash/slip/CashSlipForm.ts'
import { EMPTY_SLIP, HOURS_KEPT, typedCashSlips } from './typedCashSlips.ts'

const PAUSE_MS = 500

/** A night's slip while it is typed. It stays on the phone until the server has it. */
export class CashSlipState extends InApp {
  typed: TypedSlip = EMPTY_SLIP
  photos: readonly PickedPhoto[] = []
  private chosen: IsoDay | undefined = undefined
  /** The evening on which it was begun: it may be sent the next morning. */
  private begunOn: IsoDay | undefined = undefined
  readonly work: Work
  #sentAt: Date | undefined
  readonly #clock = this.app.get(ServerClock)
  readonly #key: string
  readonly #slips: ReturnType<typeof typedCashSlips>
  readonly #keeping: DelayedSave
  readonly #isSameSession: () => boolean

  constructor(app: App, shopId: string) {
    super(app)
    this.#key = `${app.session.getUserId()}:${shopId}`
    this.#slips = typedCashSlips(app)
    this.#isSameSession = app.session.sameAsNow()
    this.work = new Work(() => ({ typed: this.typed, photos: this.photos.map(({ path }) => path) }))
    makeState(this, { typed: observableRef, photos: observableRef })
    this.#keeping = new DelayedSave(PAUSE_MS, () => this.#keep(), app.platform.clock, this.work)
  }

  /** Begins with what was typed when the app ended, or when he went back. The answer ends it, and keeps the rest. */
  start(): () => void {
    void this.bringBack()
    return this.#keeping.saveOnLeaving(this.app.platform.lifecycle)
  }

  async bringBack(): Promise<void> {
    void this.#slips.dropExpired().catch(() => {})
    const kept = await this.#slips.get(this.#key).catch(() => undefined)
    if (!kept) return
    const { files } = this.app.platform
    const read = kept.photoPaths.map(async (path) => {
      const file = await files.read(path)
      // Once the slip is sent its files go, and a corrected one needs the photos again.
      return file ? [{ path, photo: new Blob([await file.arrayBuffer()], { type: file.type }) }] : []
    })
    const photos = (await Promise.all(read.map((one) => one.catch(() => [])))).flat()
    // He has begun anew meanwhile.
    if (this.typed !== EMPTY_SLIP || this.photos.length > 0) return
    runInAction(() => {
      this.typed = kept.typed
      this.begunOn = kept.day
      this.photos = photos
    })
  }

  get day(): IsoDay {
    return this.chosen ?? this.begunOn ?? this.#clock.evening
  }

  get form(): CashSlipForm {
    return new CashSlipForm(this.typed, this.photos.length)
  }

  type(fields: Partial<TypedSlip>) {
    this.begin()
    this.typed = { ...this.typed, ...fields }
    this.#keeping.soon()
  }

  setPhotos(photos: readonly PickedPhoto[]) {
    const before = this.photos
    this.begin()
    this.photos = this.photos === before ? photos : photos.filter((one) => !before.includes(one))
    this.#keeping.soon()
    // The next photo's camera may end the app.
    void this.#keeping.now().catch(() => {})
  }

  choose(day: IsoDay) {
    this.begin()
    this.chosen = day
    this.#keeping.soon()
  }

  /** The page may have stood open since yesterday evening, empty or sent, and this slip would replace that one. */
  private begin() {
    const isOver = this.#sentAt && wholeHoursSince(this.#sentAt, this.#clock.now()) >= HOURS_KEPT
    if (isOver) Object.assign(this, { typed: EMPTY_SLIP, photos: [], chosen: undefined })
    this.#sentAt = undefined
    const isEmpty = this.photos.length === 0 && Object.values(this.typed).every((text) => !text.trim())
    if (isEmpty) this.begunOn = this.#clock.evening
  }

  /** The server has it. The same sent once more would be its next version, and no second slip. */
  async sent(): Promise<void> {
    this.#sentAt = this.#clock.now()
    this.#keeping.cancel()
    await this.#slips.remove(this.#key).catch(() => {})
  }

  async #keep(): Promise<void> {
    if (!this.#isSameSession()) return
    const { typed, photos, day } = this
    const photoPaths = photos.map(({ path }) => path)
    await this.#slips.save(this.#key, { typed, photoPaths, day, savedAt: this.app.platform.clock.now() })
  }
}

import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { BlurScoreResult } from '#core/photos/clarity.ts'
import { ImagePreprocessingService } from '#core/photos/ImagePreprocessingService.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { uploadSaleImages } from '#data/sales/sale-entry/saleEntryCalls.ts'

interface BillPhoto {
  /** Its file on this phone. */
  readonly path: string
  readonly photo: Blob
  /** Of its bytes; undefined when they couldn't be read. */
  readonly hash: string | undefined
}

/** The photos of the sales bill, each once. They stay until the server has them. */
export class BillPhotos extends InApp {
  all: readonly BillPhoto[] = []
  /** How sharp each is, once it is measured. */
  clarity: ReadonlyMap<Blob, BlurScoreResult> = new Map()

  constructor(app: App) {
    super(app)
    makeState(this, { all: observableRef, clarity: observableRef })
  }

  /** Answers how many of them are new. */
  async add(photos: readonly Blob[]): Promise<number> {
    const before = this.all.length
    for (const photo of photos) {
      const hash = await this.#hashOf(photo)
      if (hash && this.all.some((one) => one.hash === hash)) continue
      const path = `sale_bills/${crypto.randomUUID()}`
      const failed = (error: unknown) => AppLogger.error('A bill is attached that the phone can’t keep', error)
      await this.app.platform.files.write(path, photo).catch(failed)
      this.#attach({ path, photo, hash })
    }
    return this.all.length - before
  }

  /** The photos of a draft, in place of all others. */
  async restore(paths: readonly string[]): Promise<void> {
    this.clear()
    for (const path of paths) {
      const photo = await this.app.platform.files.read(path).catch(() => undefined)
      if (photo) this.#attach({ path, photo, hash: await this.#hashOf(photo) })
    }
  }

  remove(photo: Blob): void {
    this.all = this.all.filter((one) => one.photo !== photo)
  }

  clear(): void {
    this.all = []
  }

  /** Answers the addresses of those that have arrived; the others stay here. */
  async upload(onStep: (at: number, of: number) => void): Promise<readonly string[]> {
    const isWanted = this.app.session.sameAsNow()
    const sent = this.all
    const photos = sent.map(({ photo }) => photo)
    const addresses = await uploadSaleImages(this.app, photos, { onStep, isWanted })
    runInAction(() => {
      this.all = this.all.filter((one) => !addresses[sent.indexOf(one)])
    })
    return addresses.filter((address) => address !== undefined)
  }

  #hashOf(photo: Blob): Promise<string | undefined> {
    return this.app
      .get(PhotoWorker)
      .run('hash', photo)
      .catch(() => undefined)
  }

  #attach(one: BillPhoto): void {
    runInAction(() => {
      this.all = [...this.all, one]
    })
    void this.#measure(one.photo)
  }

  async #measure(photo: Blob): Promise<void> {
    const score = await this.app.get(ImagePreprocessingService).calculateBlurScore(photo)
    runInAction(() => {
      this.clarity = new Map([...this.clarity, [photo, score]])
    })
  }
}

import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { type KeptTray, type KeptTrays, keptRegisters } from '#data/papers/precheck/KeptTrays.ts'

/**
 * Pages of a register that were chosen and not sent yet. They lie on the phone's disk before they are shown, and are
 * there again at the next opening.
 */
export class KeptPages extends InApp {
  photos: readonly File[] = []
  readonly #place: string
  readonly #trays: KeptTrays
  readonly #note: KeptTray
  readonly #paths = new WeakMap<File, string>()
  readonly #turns = new KeyedQueue()
  #hasLeft = false

  /** `place` names the form: another one has other pages. */
  constructor(app: App, place: string) {
    super(app)
    this.#place = place
    this.#trays = keptRegisters(app)
    this.#note = this.#trays.open(place)
    makeState(this, { photos: observableRef, pathOf: false, hash: false })
  }

  /** `hasGone`: nobody has to send it any more. */
  async bringBack(hasGone: (photo: File) => Promise<boolean> | boolean = () => false): Promise<void> {
    try {
      const photos: File[] = []
      const over: string[] = []
      for (const path of await this.#trays.left(this.#place)) {
        const photo = await this.#fileAt(path)
        // Two windows may have left the same page.
        if ((await hasGone(photo)) || (await this.#isAmong(photos, photo))) over.push(path)
        else photos.push(photo)
      }
      if (over.length > 0) await this.#trays.sent(over)
      this.put(photos)
      await this.#write(photos)
    } catch (error) {
      AppLogger.error('Pages of the register did not come back', error)
    }
  }

  /** None twice: the desk would count its goods twice. Answers false when there is no room for it. */
  add(photo: File, hasRoom: () => boolean): Promise<boolean> {
    return this.#turns.run('', async () => {
      if (this.#hasLeft) return true
      if (await this.#isAmong(this.photos, photo)) return true
      if (!hasRoom()) return false
      const path = `register/${crypto.randomUUID()}.jpg`
      await this.app.get(PhotoFiles).write(path, photo)
      const kept = await this.#fileAt(path, photo.name)
      await this.#write([...this.photos, kept])
      this.put([...this.photos, kept])
      return true
    })
  }

  async drop(photos: readonly File[]): Promise<void> {
    this.put(this.photos.filter((photo) => !photos.includes(photo)))
    await this.#turns.run('', () => this.#write(this.photos)).catch(() => {})
    for (const photo of photos) await this.#note.discard(this.pathOf(photo) ?? '')
  }

  /** The form has left the screen. */
  leave() {
    this.#hasLeft = true
    this.#note.end()
  }

  readonly pathOf = (photo: File): string | undefined => this.#paths.get(photo)

  readonly hash = (photo: File): Promise<string> =>
    this.app
      .get(PhotoWorker)
      .run('hash', photo)
      .catch(() => sha256(photo))

  private put(photos: readonly File[]) {
    this.photos = photos
  }

  async #isAmong(photos: readonly File[], photo: File): Promise<boolean> {
    const alike = photos.filter(({ size }) => size === photo.size)
    const hash = alike.length && (await this.hash(photo))
    for (const one of alike) if ((await this.hash(one)) === hash) return true
    return false
  }

  /** Read from the disk when it is needed: ten photos would fill a small phone's memory. */
  async #fileAt(path: string, name = 'photo.jpg'): Promise<File> {
    const photo = await this.app.platform.files.read(path)
    if (!photo) throw new Error('A page of the register is gone')
    const file = new File([photo], name, { type: photo.type || 'image/jpeg' })
    this.#paths.set(file, path)
    return file
  }

  #write = (photos: readonly File[]): Promise<void> =>
    this.#note.write(photos.map((photo) => ({ path: this.pathOf(photo)! })))
}

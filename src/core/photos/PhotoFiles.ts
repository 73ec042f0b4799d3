import { InApp } from '../InApp.ts'
import { PhotoDiskCache } from './PhotoDiskCache.ts'
import { PhotoScreens } from './PhotoScreens.ts'
import { PhotoWorker } from './PhotoWorker.ts'
import { reducePhoto } from './reducePhoto.ts'

/** Keeps photos that were just taken: they exist nowhere else yet. */
export class PhotoFiles extends InApp {
  private readonly files = this.app.platform.files
  private readonly cache = this.app.get(PhotoDiskCache)
  private readonly screens = this.app.get(PhotoScreens)
  private readonly worker = this.app.get(PhotoWorker)

  /**
   * Photos that the server has make room for one that it hasn't. When that isn't enough the user is asked, with the
   * photo still in hand; it rejects when he gives up.
   */
  async write(path: string, photo: Blob): Promise<void> {
    const isWritten = () =>
      this.files.write(path, photo).then(
        () => true,
        () => false,
      )
    if (await isWritten()) return
    await this.cache.empty()
    while (!(await isWritten()))
      if (!(await this.screens.noRoom())) throw new Error('The phone has no room for this photo')
  }

  /**
   * Makes a kept photo as small as a phone's own picker would hand it over. One that can't be read, or that a full phone
   * can't write again, stays as it is.
   */
  async reduce(path: string, photo: Blob): Promise<Blob> {
    const reduced = await reducePhoto(this.worker, photo).catch(() => photo)
    if (reduced === photo) return photo
    return this.files.write(path, reduced).then(
      () => reduced,
      () => photo,
    )
  }

  /** What can't be deleted now goes with a later sweep. */
  delete = (path: string): Promise<void> => this.files.delete(path).catch(() => {})
}

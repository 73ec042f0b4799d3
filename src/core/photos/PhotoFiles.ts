import type { Files } from '#platform/files/Files.ts'
import type { App } from '../App.ts'
import { PhotoDiskCache } from './PhotoDiskCache.ts'
import { PhotoScreens } from './PhotoScreens.ts'

/** Keeps photos that were just taken: they exist nowhere else yet. */
export class PhotoFiles {
  private readonly files: Files
  private readonly cache: PhotoDiskCache
  private readonly screens: PhotoScreens

  constructor(app: App) {
    this.files = app.platform.files
    this.cache = app.get(PhotoDiskCache)
    this.screens = app.get(PhotoScreens)
  }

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

  /** What can't be deleted now goes with a later sweep. */
  delete = (path: string): Promise<void> => this.files.delete(path).catch(() => {})
}

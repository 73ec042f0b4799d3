import type { Files } from '#platform/files/Files.ts'
import type { App } from '../App.ts'
import { PhotoDiskCache } from './PhotoDiskCache.ts'

/** Keeps photos that were just taken: they exist nowhere else yet. */
export class PhotoFiles {
  private readonly files: Files
  private readonly cache: PhotoDiskCache

  constructor(app: App) {
    this.files = app.platform.files
    this.cache = app.get(PhotoDiskCache)
  }

  /** Photos that the server has make room for one that it hasn't. Rejects when the phone is full all the same. */
  async write(path: string, photo: Blob): Promise<void> {
    try {
      await this.files.write(path, photo)
    } catch {
      await this.cache.empty()
      await this.files.write(path, photo)
    }
  }

  /** What can't be deleted now goes with a later sweep. */
  delete = (path: string): Promise<void> => this.files.delete(path).catch(() => {})
}

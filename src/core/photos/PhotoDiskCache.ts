import { SingleFlight } from '../async/SingleFlight.ts'
import { PHOTO_CACHE_FOLDER } from '../files/KeptFiles.ts'
import { InApp } from '../InApp.ts'
import { sha256 } from '../ids/sha256.ts'
import { looksLikeImage } from './imageHeader.ts'

const MIB = 1024 * 1024
const LARGEST_PHOTO = 32 * MIB
const SHRINK_ABOVE = 400 * MIB
const SHRINK_TO = 320 * MIB
const TOUCH_AFTER_MS = 12 * 3_600_000
const WRITES_BETWEEN_SWEEPS = 25

/**
 * Photos of the signed-in person that were seen once, to be seen again without the network. Nothing of it is missed
 * when it goes, so that no failure here is anybody's failure.
 */
export class PhotoDiskCache extends InApp {
  private readonly files = this.app.platform.files
  private readonly locks = this.app.platform.locks
  private readonly clock = this.app.platform.clock
  private readonly session = this.app.session
  private readonly sweeps = new SingleFlight<'sweep', void>()
  private cleanedFor: string | undefined
  private writes = 0

  async read(url: URL): Promise<Blob | undefined> {
    const path = await this.pathOf(url)
    if (!path) return undefined
    try {
      const file = await this.files.read(path)
      if (!file) return undefined
      const bytes = new Uint8Array(await file.arrayBuffer())
      if (!looksLikeImage(bytes)) {
        await this.files.delete(path)
        return undefined
      }
      void this.touch(path, file, bytes)
      return new Blob([bytes])
    } catch {
      return undefined
    }
  }

  async write(url: URL, photo: Blob): Promise<void> {
    const path = await this.pathOf(url)
    if (!path || photo.size === 0 || photo.size > LARGEST_PHOTO) return
    try {
      if (!looksLikeImage(new Uint8Array(await photo.slice(0, 12).arrayBuffer()))) return
      await this.files.write(path, photo)
      // Somebody else may have signed in while the disk was writing.
      if (path !== (await this.pathOf(url))) await this.files.delete(path)
      this.writes += 1
      if (this.writes % WRITES_BETWEEN_SWEEPS === 0) void this.sweep()
    } catch {}
  }

  async remove(url: URL): Promise<void> {
    const path = await this.pathOf(url)
    if (path) await this.files.delete(path).catch(() => {})
  }

  /** Deletes what other people have seen on this phone. Also done when the first photo is shown. */
  async keepOnlyOwn(): Promise<void> {
    const { owner } = this.session
    if (owner && this.cleanedFor === owner) return
    this.cleanedFor = owner
    if (!owner) return this.empty()
    const own = `${await folderOf(owner)}/`
    await this.deleteAll((path) => !path.startsWith(own))
    void this.sweep()
  }

  /** When the phone has no room for something that matters more. */
  empty = (): Promise<void> => this.deleteAll(() => true)

  /** Shrinks it when it has grown too large: what was seen longest ago goes first. */
  sweep(): Promise<void> {
    return this.sweeps.run('sweep', () =>
      // Two windows would each count what the other is deleting.
      this.locks.exclusive('photo_cache', () => this.shrink()).catch(() => {}),
    )
  }

  private async shrink(): Promise<void> {
    const photos = (await this.files.list(PHOTO_CACHE_FOLDER)).toSorted((a, b) => a.changedAt - b.changedAt)
    let total = photos.reduce((sum, { size }) => sum + size, 0)
    if (total <= SHRINK_ABOVE) return
    for (const { path, size } of photos) {
      if (total <= SHRINK_TO) return
      const isGone = await this.files.delete(path).then(
        () => true,
        () => false,
      )
      if (isGone) total -= size
    }
  }

  private async deleteAll(isUnwanted: (path: string) => boolean): Promise<void> {
    const photos = await this.files.list(PHOTO_CACHE_FOLDER).catch(() => [])
    for (const { path } of photos) if (isUnwanted(path)) await this.files.delete(path).catch(() => {})
  }

  private async pathOf(url: URL): Promise<string | undefined> {
    const { owner } = this.session
    if (!owner) return undefined
    void this.keepOnlyOwn()
    return `${await folderOf(owner)}/${await sha256(url.href)}.img`
  }

  /** A file's time can't be set: only writing it again says that it is still wanted. */
  private async touch(path: string, file: Blob, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
    const changedAt = file instanceof File ? file.lastModified : Number.POSITIVE_INFINITY
    if (this.clock.now().getTime() - changedAt > TOUCH_AFTER_MS) await this.files.write(path, bytes).catch(() => {})
  }
}

const folderOf = async (owner: string) => `${PHOTO_CACHE_FOLDER}/${(await sha256(`scope:${owner}`)).slice(0, 20)}`

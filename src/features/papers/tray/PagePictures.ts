/*
 * Makes reduced copies through the photo worker and keeps them by path as object URLs, which hold
 * their memory until `end` revokes them.
 */
import { InApp } from '#core/InApp.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'

export interface PagePicture {
  readonly address: string
  readonly width: number
  readonly height: number
}

/**
 * The longer side of a copy, in pixels.
 */
const SIDE = 1600

/** Reduced copies for the screen: a phone can't hold ten photos of twelve megapixels. One for each photo. */
export class PagePictures extends InApp {
  private readonly files = this.app.platform.files
  private readonly worker = this.app.get(PhotoWorker)
  private readonly made = new Map<string, Promise<PagePicture | undefined>>()

  /** undefined: the photo can't be shown. */
  of(path: string): Promise<PagePicture | undefined> {
    // The promise is kept, not the picture, so calls during the work share it. A failure is kept
    // as undefined and not tried again before `end`.
    const made = this.made.get(path) ?? this.make(path).catch(() => undefined)
    this.made.set(path, made)
    return made
  }

  end(): void {
    // Copies still in the making are revoked too, as soon as they are ready.
    for (const made of this.made.values()) void made.then((picture) => picture && URL.revokeObjectURL(picture.address))
    this.made.clear()
  }

  private async make(path: string): Promise<PagePicture | undefined> {
    const photo = await this.files.read(path)
    if (!photo) return undefined
    const reduced = await this.worker.run('cut', photo, { turns: 0, area: WHOLE, longSide: SIDE, quality: 80 })
    if (!reduced) return undefined
    // Decoded only to learn the size, then closed to free its pixels.
    const bitmap = await createImageBitmap(reduced)
    const { width, height } = bitmap
    bitmap.close()
    return { address: URL.createObjectURL(reduced), width, height }
  }
}

import { makeAutoObservable, observableRef } from 'mobx'
import { type PhotoPlace, type Size, wholePhoto } from '#core/photos/photoPlace.ts'

const NOWHERE: Size = { width: 0, height: 0 }

/** What a `PhotoCanvas` shows, and which part of it. Whoever paints on the photo reads it here. */
export class PhotoSight {
  photo: ImageBitmap | undefined = undefined
  /** The room on the screen, in CSS pixels. */
  area: Size = NOWHERE
  place: PhotoPlace = { scale: 1, x: 0, y: 0 }
  /** Where a new photo lies, and each photo when the room has changed: whole, unless given. */
  private readonly arrange: typeof wholePhoto

  constructor(arrange = wholePhoto) {
    this.arrange = arrange
    makeAutoObservable<this, 'arrange'>(
      this,
      { photo: observableRef, area: observableRef, place: observableRef, arrange: false },
      { autoBind: true },
    )
  }

  /** It stays the caller's, who closes it. */
  show(photo: ImageBitmap | undefined) {
    this.photo = photo
    this.lay()
  }

  move(place: PhotoPlace) {
    this.place = place
  }

  resize({ width, height }: Size) {
    if (width === this.area.width && height === this.area.height) return
    this.area = { width, height }
    this.lay()
  }

  private lay() {
    if (this.photo && this.area.width > 0) this.place = this.arrange(this.photo, this.area)
  }
}

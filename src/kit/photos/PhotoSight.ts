import { observableRef, runInAction } from 'mobx'
import { makeState } from '#core/makeState.ts'
import { PhotoPainter } from '#core/photos/painting/PhotoPainter.ts'
import { type PhotoPlace, type Size, wholePhoto } from '#core/photos/photoPlace.ts'

const NOWHERE: Size = { width: 0, height: 0 }

/** What a `PhotoCanvas` shows, and which part of it. */
export class PhotoSight {
  photo: Size | undefined = undefined
  /** The photo is on the screen, not only on its way there. */
  isPainted = false
  /** The room on the screen, in CSS pixels. */
  area: Size = NOWHERE
  place: PhotoPlace = { scale: 1, x: 0, y: 0 }
  readonly painter = new PhotoPainter()
  /** Where a new photo lies, and each photo when the room has changed: whole, unless given. */
  readonly #arrange: typeof wholePhoto

  constructor(arrange = wholePhoto) {
    this.#arrange = arrange
    makeState(this, { photo: observableRef, area: observableRef, place: observableRef, painter: false })
  }

  /** Takes the picture over. Answers whether it can be painted. */
  async show(picture: ImageBitmap): Promise<boolean> {
    const photo = { width: picture.width, height: picture.height }
    this.photo = photo
    this.isPainted = false
    this.lay()
    const isPainted = await this.painter.run('show', picture).then(
      () => true,
      () => false,
    )
    runInAction(() => {
      if (this.photo === photo) this.isPainted = isPainted
    })
    return isPainted
  }

  hide() {
    this.photo = undefined
    this.isPainted = false
    this.painter.tell('show', undefined)
  }

  /** Frees the photo. Another one can be shown afterwards. */
  end() {
    this.photo = undefined
    this.isPainted = false
    this.painter.end()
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
    if (this.photo && this.area.width > 0) this.place = this.#arrange(this.photo, this.area)
  }
}

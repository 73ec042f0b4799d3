import type { App } from '#core/App.ts'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'

interface Slide {
  alt?: string
  html?: string
  src?: string
  width?: number
  height?: number
}

interface SlideTexts {
  readonly photoNotLoaded: string
  readonly retry: string
  readonly imageOf: (at: number, count: number) => string
}

const WAITING = '<div class="photo-waiting"></div>'

/** Loads the photo that is seen and those beside it. */
export class PhotoSlides {
  readonly data: Slide[]
  onLoaded: (at: number) => void = () => {}
  private readonly app: App
  private readonly photos: readonly string[]
  private readonly fault: string
  private readonly nameOf: (at: number) => string
  private readonly asked = new Set<number>()
  private readonly releases: (() => void)[] = []
  private hasEnded = false

  constructor(app: App, photos: readonly string[], t: SlideTexts) {
    this.app = app
    this.photos = photos
    this.data = photos.map(() => ({ html: WAITING }))
    const text = document.createElement('button')
    text.type = 'button'
    text.dataset.retry = ''
    text.textContent = `${t.photoNotLoaded}\n${t.retry}`
    this.nameOf = (at) => t.imageOf(at + 1, photos.length)
    this.fault = text.outerHTML
  }

  loadAround(at: number): void {
    for (const near of [at, at + 1, at - 1]) if (near in this.photos) void this.load(near)
  }

  retry(at: number): void {
    if (!this.data[at]?.html) return
    this.asked.delete(at)
    this.show(at, { html: WAITING })
    void this.load(at, true)
  }

  end(): void {
    this.hasEnded = true
    for (const release of this.releases) release()
  }

  private async load(at: number, retry = false): Promise<void> {
    if (this.asked.has(at)) return
    this.asked.add(at)
    const url = this.photos[at]!
    const loader = this.app.get(ReviewPhotoLoader)
    try {
      const src = loader.isPrivate(url) ? this.addressOf(await loader.load(url, { retry })) : url
      const size = await sizeOf(src, loader.peek(url))
      this.show(at, { src, alt: this.nameOf(at), ...size })
    } catch {
      loader.drop(url)
      this.show(at, { html: this.fault })
    }
  }

  private addressOf(photo: Blob): string {
    const { address, release } = this.app.get(PhotoAddresses).take(photo)
    if (this.hasEnded) release()
    else this.releases.push(release)
    return address
  }

  private show(at: number, slide: Slide): void {
    if (this.hasEnded) return
    this.data[at] = slide
    this.onLoaded(at)
  }
}

async function sizeOf(address: string, photo?: Blob): Promise<{ width: number; height: number }> {
  const info = photo && (await probePhoto(photo))
  if (info) return displaySize(info)
  const image = new Image()
  image.src = address
  await image.decode()
  return { width: image.naturalWidth, height: image.naturalHeight }
}

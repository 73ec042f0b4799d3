/*
 * Keeps the slides that a pager reads and fills them while one pages. The list of photos and keys
 * comes first; loading starts only when a place is named, for that photo and its neighbours, and
 * those farther off are let go. A finished load writes its slide into `data` and tells of it
 * through `onLoaded`. All of this meets in the map `shown`, where a key has an entry from the
 * start of its load until it is forgotten, which also releases its address.
 */
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { isForGood } from '#core/photos/photoUrl.ts'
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
  readonly photoBroken: string
  readonly retry: string
  readonly imageOf: (at: number, count: number) => string
  /** Says that one can go back, beside another try. */
  readonly back?: string | undefined
}

const WAITING = '<div class="photo-waiting"></div>'
/** So far from the one that is seen photos are kept: a hundred of them would fill the phone's memory. */
const KEPT_AROUND = 2

/** Loads the photo that is seen and those beside it. */
export class PhotoSlides extends InApp {
  data: Slide[] = []
  /** One for each photo, told apart even where two have the same address. */
  keys: readonly string[] = []
  onLoaded: (at: number) => void = () => {}
  private photos: readonly string[] = []
  private readonly fault: string
  private readonly broken: string
  private readonly nameOf: (at: number) => string
  private readonly shown = new Map<string, { slide: Slide; release: () => void }>()
  private hasEnded = false

  constructor(app: App, t: SlideTexts) {
    super(app)
    // Counts from 1 and reads the length when it is called: place 0 of five photos asks for
    // `imageOf(1, 5)`.
    this.nameOf = (at) => t.imageOf(at + 1, this.photos.length)
    const back = t.back ? buttonText('back', t.back) : ''
    this.fault = buttonText('retry', `${t.photoNotLoaded}\n${t.retry}`) + back
    const broken = document.createElement('p')
    broken.dataset.broken = ''
    broken.textContent = t.photoBroken
    this.broken = broken.outerHTML + back
  }

  /** What has been loaded stays. */
  list(photos: readonly string[], keys: readonly string[]): void {
    this.photos = photos
    this.keys = keys
    // A new array each time, so whoever holds the old one has to take this one. Keys with an entry
    // carry over their slide, even one still waiting.
    this.data = keys.map((key) => this.shown.get(key)?.slide ?? { html: WAITING })
    for (const key of this.shown.keys()) if (!keys.includes(key)) this.forget(key)
  }

  loadAround(at: number): void {
    for (const [place, key] of this.keys.entries()) {
      // With 5 seen, what was loaded from 3 to 7 stays, though only 4 to 6 are asked for.
      if (Math.abs(place - at) <= KEPT_AROUND || !this.shown.has(key)) continue
      this.forget(key)
      this.data[place] = { html: WAITING }
    }
    // Where others are being loaded, the last comes first.
    for (const near of [at + 1, at - 1, at]) if (near in this.photos) void this.load(near)
  }

  retry(at: number): void {
    if (!this.data[at]?.html) return
    this.forget(this.keys[at]!)
    // Runs up to its first wait at once, so the new entry is there when the next line puts the
    // waiting slide into it. Until then that entry holds the slide of the failed try.
    void this.load(at, true)
    this.show(this.keys[at]!, { html: WAITING })
  }

  end(): void {
    this.hasEnded = true
    for (const key of this.shown.keys()) this.forget(key)
  }

  private async load(at: number, retry = false): Promise<void> {
    const [url, key] = [this.photos[at]!, this.keys[at]!]
    // Running, finished and failed loads all have an entry, so paging past doesn't start them
    // twice. A failed one begins again by `retry`, or once it has been forgotten.
    if (this.shown.has(key)) return
    const entry = { slide: this.data[at]!, release: () => {} }
    this.shown.set(key, entry)
    // Compares the entry, not the key: after a retry the same key has another entry, and the late
    // answer of the first try is dropped.
    const isWanted = () => this.shown.get(key) === entry
    const loader = this.app.get(ReviewPhotoLoader)
    try {
      const photo = loader.isPrivate(url) ? await loader.load(url, { retry }) : undefined
      if (!isWanted()) return
      const { address, release } = photo ? this.app.get(PhotoAddresses).take(photo) : { address: url, release() {} }
      // Stored before the next wait, so that forgetting the photo while it is being measured still
      // releases the address.
      entry.release = release
      const size = await sizeOf(address, photo)
      if (isWanted()) this.show(key, { src: address, ...size })
    } catch (failure) {
      loader.drop(url)
      if (isWanted()) this.show(key, { html: isForGood(failure) ? this.broken : this.fault })
    }
  }

  private forget(key: string): void {
    this.shown.get(key)?.release()
    this.shown.delete(key)
  }

  private show(key: string, slide: Slide): void {
    // The list may have changed during the load: a photo begun at 0 may stand at 2 by now, so its
    // place is looked up by key.
    const at = this.keys.indexOf(key)
    if (this.hasEnded || at < 0) return
    if (slide.src) slide.alt = this.nameOf(at)
    this.data[at] = slide
    const entry = this.shown.get(key)
    if (entry) entry.slide = slide
    this.onLoaded(at)
  }
}

function buttonText(does: 'retry' | 'back', label: string): string {
  // Made as an element so that a `<` or `&` in the label is escaped. `PhotoPages` finds the tapped
  // button by its data attribute.
  const button = document.createElement('button')
  button.type = 'button'
  button.dataset[does] = ''
  button.textContent = label
  return button.outerHTML
}

async function sizeOf(address: string, photo?: Blob): Promise<{ width: number; height: number }> {
  const info = photo && (await probePhoto(photo))
  if (info) return displaySize(info)
  const image = new Image()
  image.src = address
  // Rejects for an image that can't be decoded, which `load` then turns into a slide with a
  // message.
  await image.decode()
  return { width: image.naturalWidth, height: image.naturalHeight }
}

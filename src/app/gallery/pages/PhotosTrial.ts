/*
 * Runs the photo services and turns each outcome into a row of name, text and image address. kept
 * is read from the disk again after a pick, a capture or a deletion, so it follows the files and
 * not the calls. made grows row by row while work runs. Each step is awaited before the next
 * begins, so that their times don't overlap.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ChatMedia } from '#core/photos/ChatMedia.ts'
import { ImagePreprocessingService } from '#core/photos/ImagePreprocessingService.ts'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import { PageCapture } from '#core/photos/PageCapture.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'

interface Found {
  readonly name: string
  readonly text: string
  /**
   * An object URL for the image, or empty when the row has none.
   */
  readonly address: string
}

/**
 * The start anchor and the slash matter: "picked/a.jpg" passes, "old/picked/a.jpg" and
 * "picked2/a.jpg" don't. As forget goes through kept, this also limits what it deletes.
 */
const KEPT = /^(picked|bv_pages|scans)\//

/** Tries everything that is done with photos, on the real phone. */
export class PhotosTrial extends InApp {
  /** On the phone's disk. */
  kept: readonly Found[] = []
  /** What became of a photo of the server. */
  made: readonly Found[] = []
  working = false

  constructor(app: App) {
    super(app)
    // The page hands pick, capture and forget over as bare functions, so they need a bound this
    // once construction is done.
    makeState(this)
  }

  async readKept(): Promise<void> {
    const { files } = this.app.platform
    const paths = (await files.list()).map(({ path }) => path).filter((path) => KEPT.test(path))
    // Promise.all keeps the order of paths, whichever file is read first.
    const kept = await Promise.all(paths.map(async (path) => found(path, (await files.read(path))!)))
    runInAction(() => {
      this.kept = kept
    })
  }

  async pick(): Promise<void> {
    await pickImage(this.app, { crop: true })
    await this.readKept()
  }

  async capture(): Promise<void> {
    await this.app.get(PageCapture).capture('saleTray')
    await this.readKept()
  }

  async forget(): Promise<void> {
    // The name of a kept row is its whole path, which is what the deletion needs.
    for (const { name } of this.kept) await this.app.platform.files.delete(name)
    await this.readKept()
  }

  /** Everything that the worker makes of one photo, with the time it took. */
  async work(url: string): Promise<void> {
    this.working = true
    // Clears the rows of the last photo, since the steps below only append.
    this.made = []
    const photo = await this.app.get(ReviewPhotoLoader).load(url)
    const media = this.app.get(ChatMedia)
    const pages = this.app.get(ImagePreprocessingService)
    // Already loaded, so its time is close to zero; it goes through add to get a row like the
    // others.
    await this.add('original', async () => photo)
    await this.add('chat', () => media.forChat(photo))
    await this.add('paper', () => media.forPaper(photo))
    await this.add('enhanced', () => pages.enhanceDocument(photo))
    // Gives a grade and a number instead of a photo, so it bypasses add. A score of 12.34 is shown
    // as 12.3.
    const { quality, score } = await pages.calculateBlurScore(photo)
    runInAction(() => {
      this.made = [...this.made, { name: 'clarity', text: `${quality} (${score.toFixed(1)})`, address: '' }]
      this.working = false
    })
  }

  private async add(name: string, make: () => Promise<Blob | undefined>): Promise<void> {
    const start = performance.now()
    const photo = await make()
    // Taken before found runs, so reading the header of the result doesn't count as time of the
    // step.
    const ms = Math.round(performance.now() - start)
    const made = photo ? await found(name, photo) : { name, text: 'no photo', address: '' }
    runInAction(() => {
      this.made = [...this.made, { ...made, text: `${made.text}, ${ms} ms` }]
    })
  }
}

async function found(name: string, photo: Blob): Promise<Found> {
  const info = await probePhoto(photo)
  // A photo whose header can't be read is still listed, with 0 × 0 as its size.
  const { width, height } = info ? displaySize(info) : { width: 0, height: 0 }
  return { name, text: `${width} × ${height}, ${photo.size} bytes`, address: URL.createObjectURL(photo) }
}

import type { Size } from '#core/photos/photoPlace.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { OpenPdf } from '#platform/pdf/Pdf.ts'
import { within } from './within.ts'

const DRAW_MS = 15_000
const PICTURE = { width: 1200, height: 1535, bytes: 2 * 1024 * 1024 }
/** Of the one before, for a page whose picture has become too large. */
const SMALLER = 0.65

/** Draws the pages of an open PDF, one after the other. */
export class PdfPictures {
  private readonly pdf: OpenPdf
  private readonly clock: Clock
  private readonly drawn = new Map<number, Promise<Blob>>()
  private readonly wanted = new Set<number>()
  private last: Promise<unknown> = Promise.resolve()

  constructor(pdf: OpenPdf, clock: Clock) {
    this.pdf = pdf
    this.clock = clock
  }

  /** Only pages that are wanted when their turn comes are drawn: a quick finger passes dozens. The answer ends it. */
  want(page: number): () => void {
    this.wanted.add(page)
    return () => {
      this.wanted.delete(page)
    }
  }

  /** Sharp enough for a page that fills the screen. Each is drawn once. */
  whole(page: number): Promise<Blob> {
    const known = this.drawn.get(page)
    if (known) return known
    const drawing = this.inTurn(page, async () => {
      const size = await within(this.clock, DRAW_MS, this.pdf.size(page))
      for (const shrink of [1, SMALLER, SMALLER ** 2, SMALLER ** 3]) {
        const raster = rasterSize(size.width, size.height, shrink)
        if (!raster) throw new Error('Invalid PDF page')
        const picture = await this.draw(page, raster.width, size)
        if (picture.size > 0 && picture.size <= PICTURE.bytes) return picture
      }
      throw new Error('PDF page display limit')
    })
    this.drawn.set(page, drawing)
    // Asked again, it may succeed.
    drawing.catch(() => this.drawn.delete(page))
    return drawing
  }

  /** For a page that is zoomed: so many pixels wide. */
  sharper(page: number, width: number): Promise<Blob> {
    return this.inTurn(page, async () => this.draw(page, width, await this.pdf.size(page)))
  }

  private draw(page: number, pixels: number, { width }: Size): Promise<Blob> {
    return within(this.clock, DRAW_MS, this.pdf.draw(page, (72 * pixels) / width))
  }

  private inTurn<T>(page: number, work: () => Promise<T>): Promise<T> {
    const turn = this.last.then(() => {
      if (!this.wanted.has(page)) throw new Error('The page has gone')
      return work()
    })
    this.last = turn.catch(() => {})
    return turn
  }
}

/** The size in pixels at which a page is drawn. undefined: no page has this shape. */
export function rasterSize(width: number, height: number, shrink = 1): Size | undefined {
  const isPage = width > 0 && height > 0 && width / height >= 0.01 && width / height <= 100
  if (!isPage || !(shrink > 0 && shrink <= 1)) return undefined
  const scale = Math.min(PICTURE.width / width, PICTURE.height / height) * shrink
  const pixels = (length: number, most: number) => Math.min(most, Math.max(1, Math.floor(length * scale)))
  return { width: pixels(width, PICTURE.width), height: pixels(height, PICTURE.height) }
}

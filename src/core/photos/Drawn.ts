import type { Pixels } from './enhance.ts'

/** Rows that are read at once: the whole of a large photo would take fifty megabytes more. */
const STRIP = 256

interface Size {
  readonly width: number
  readonly height: number
}

/** A decoded photo, upright. It holds four bytes for each pixel until it is closed. */
export class Drawn {
  readonly width: number
  readonly height: number
  private readonly bitmap: ImageBitmap
  private strip: ReturnType<typeof paper> | undefined

  private constructor(bitmap: ImageBitmap) {
    this.bitmap = bitmap
    this.width = bitmap.width
    this.height = bitmap.height
  }

  /** Gives the work a decoded photo, and frees it afterwards. undefined: it is no photo that this phone can read. */
  static async with<T>(photo: Blob, work: (drawn: Drawn) => T | Promise<T>): Promise<T | undefined> {
    const bitmap = await createImageBitmap(photo).catch(() => undefined)
    if (!bitmap) return undefined
    try {
      return await work(new Drawn(bitmap))
    } finally {
      bitmap.close()
    }
  }

  get longSide(): number {
    return Math.max(this.width, this.height)
  }

  /** Its size once the longer side has this length. */
  withLongSide(side: number): Size {
    const factor = side / this.longSide
    return { width: atLeastOne(this.width * factor), height: atLeastOne(this.height * factor) }
  }

  withWidth = (width: number): Size => ({ width, height: atLeastOne((this.height * width) / this.width) })

  /** Always from the original: a photo reduced twice is less sharp. */
  at({ width, height }: Size = this): OffscreenCanvas {
    const { canvas, context } = paper(width, height)
    context.drawImage(this.bitmap, 0, 0, width, height)
    return canvas
  }

  pixels(size: Size = this): Pixels {
    const canvas = this.at(size)
    const { width, height } = canvas
    return { width, height, data: canvas.getContext('2d')!.getImageData(0, 0, width, height).data }
  }

  /** Red, green, blue and opacity of some rows at the photo's own size. */
  rows(top: number, rows: number): Uint8ClampedArray {
    if (!this.strip || this.strip.canvas.height < rows) this.strip = paper(this.width, rows)
    const { context } = this.strip
    context.drawImage(this.bitmap, 0, -top)
    return context.getImageData(0, 0, this.width, rows).data
  }

  /** The whole photo from the top down, a few hundred rows at a time. */
  *strips(): Generator<Uint8ClampedArray> {
    for (let top = 0; top < this.height; top += STRIP) yield this.rows(top, Math.min(STRIP, this.height - top))
  }

  /** A part of the photo after quarter turns to the right. The area is in shares of the turned photo. */
  cut({ turns, area, longSide, maxWidth = longSide }: Cut): OffscreenCanvas {
    const isSideways = turns % 2 === 1
    const width = isSideways ? this.height : this.width
    const height = isSideways ? this.width : this.height
    const part = { width: area.width * width, height: area.height * height }
    const scale = Math.min(1, longSide / Math.max(part.width, part.height), maxWidth / part.width)
    const { canvas, context } = paper(atLeastOne(part.width * scale), atLeastOne(part.height * scale))
    context.scale(scale, scale)
    context.translate(width / 2 - area.x * width, height / 2 - area.y * height)
    context.rotate((turns * Math.PI) / 2)
    context.drawImage(this.bitmap, -this.width / 2, -this.height / 2)
    return canvas
  }
}

export interface Cut {
  readonly turns: number
  readonly area: { readonly x: number; readonly y: number } & Size
  readonly longSide: number
  readonly maxWidth?: number | undefined
}

export function canvasOf({ width, height, data }: Pixels): OffscreenCanvas {
  const { canvas, context } = paper(width, height)
  context.putImageData(new ImageData(data, width, height), 0, 0)
  return canvas
}

export const encode = (canvas: OffscreenCanvas, quality: number): Promise<Blob> =>
  canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 })

function paper(width: number, height: number) {
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('The phone has no room for this photo')
  // A JPEG knows no transparency, and would make it black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  return { canvas, context }
}

const atLeastOne = (pixels: number) => Math.max(1, Math.round(pixels))

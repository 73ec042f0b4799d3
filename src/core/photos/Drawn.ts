import type { Grey } from './clarity.ts'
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

  /**
   * In grey, each pixel the average of all that it stands for. A canvas reduces by a few of them only, and makes a
   * blurred page look sharper than it is.
   */
  averagedGrey({ width, height }: Size): Grey {
    const data = new Uint8ClampedArray(width * height)
    const edge = (index: number, count: number, whole: number) => Math.floor((index * whole) / count)
    const rowsAtOnce = Math.max(1, Math.floor((STRIP * height) / this.height))
    for (let row = 0; row < height; row += rowsAtOnce) {
      const top = edge(row, height, this.height)
      const bottom = edge(Math.min(height, row + rowsAtOnce), height, this.height)
      const { context } = paper(this.width, bottom - top)
      context.drawImage(this.bitmap, 0, -top)
      const strip = context.getImageData(0, 0, this.width, bottom - top).data
      for (let y = row; y < Math.min(height, row + rowsAtOnce); y++) {
        const from = edge(y, height, this.height) - top
        const to = edge(y + 1, height, this.height) - top
        for (let x = 0; x < width; x++) {
          const left = edge(x, width, this.width)
          const right = edge(x + 1, width, this.width)
          let sum = 0
          for (let line = from; line < to; line++) {
            const end = (line * this.width + right) * 4
            for (let at = (line * this.width + left) * 4; at < end; at += 4) {
              sum += 0.299 * strip[at]! + 0.587 * strip[at + 1]! + 0.114 * strip[at + 2]!
            }
          }
          data[y * width + x] = sum / ((to - from) * (right - left))
        }
      }
    }
    return { width, height, data }
  }

  /** A part of the photo after quarter turns to the right. The area is in shares of the turned photo. */
  cut({ turns, area, longSide }: Cut): OffscreenCanvas {
    const isSideways = turns % 2 === 1
    const width = isSideways ? this.height : this.width
    const height = isSideways ? this.width : this.height
    const part = { width: area.width * width, height: area.height * height }
    const scale = Math.min(1, longSide / Math.max(part.width, part.height))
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

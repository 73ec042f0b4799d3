import type { Grey } from './clarity.ts'
import type { Drawn } from './Drawn.ts'

/** A photo in grey, read some rows at a time: the whole of a large one would take fifty megabytes more. */
export interface GreyRows {
  readonly width: number
  readonly height: number
  /** One byte for each pixel. */
  read(top: number, rows: number): Uint8Array | Promise<Uint8Array>
}

const STRIP = 128

/**
 * Each pixel the average of all that it stands for. A canvas reduces by a few of them only, and makes a blurred page
 * look sharper than it is.
 */
export async function averagedGrey(photo: GreyRows, longSide: number): Promise<Grey> {
  const factor = Math.min(1, longSide / Math.max(photo.width, photo.height))
  const width = Math.max(1, Math.round(photo.width * factor))
  const height = Math.max(1, Math.round(photo.height * factor))
  const data = new Uint8ClampedArray(width * height)
  const lefts = Array.from({ length: width + 1 }, (_, x) => Math.floor((x * photo.width) / width))
  const topOf = (y: number) => Math.floor((y * photo.height) / height)
  const step = Math.max(1, Math.floor(STRIP * factor))
  for (let row = 0; row < height; row += step) {
    const end = Math.min(height, row + step)
    const top = topOf(row)
    const strip = await photo.read(top, topOf(end) - top)
    for (let y = row; y < end; y++) {
      const [from, to] = [topOf(y) - top, topOf(y + 1) - top]
      for (let x = 0; x < width; x++) {
        const [left, right] = [lefts[x]!, lefts[x + 1]!]
        let sum = 0
        for (let line = from * photo.width; line < to * photo.width; line += photo.width) {
          for (let at = line + left; at < line + right; at++) sum += strip[at]!
        }
        data[y * width + x] = sum / ((to - from) * (right - left))
      }
    }
  }
  return { width, height, data }
}

/**
 * A JPEG holds its grey apart from its colours, and Chromium gives it out as it is: four times as quick as by way of a
 * canvas. It may lie on its side. undefined where that isn't so.
 */
export async function withStoredGrey<T>(photo: Blob, work: (rows: GreyRows) => Promise<T>): Promise<T | undefined> {
  if (typeof ImageDecoder === 'undefined') return undefined
  let decoder: ImageDecoder | undefined
  try {
    decoder = new ImageDecoder({ data: await photo.arrayBuffer(), type: 'image/jpeg' })
    const { image } = await decoder.decode()
    const { width, height } = image.visibleRect ?? { width: 0, height: 0 }
    const isGreyApart = image.format !== null && /^(I4|NV12$)/.test(image.format) && width > 0
    let strip = new Uint8Array()
    const read = async (top: number, rows: number) => {
      // Colours stand for two rows, which can't be parted.
      const above = top % 2
      const rect = { x: 0, y: top - above, width, height: rows + above }
      const size = image.allocationSize({ rect })
      if (strip.length < size) strip = new Uint8Array(size)
      const [grey] = await image.copyTo(strip, { rect })
      return strip.subarray(grey!.offset + above * grey!.stride)
    }
    const result = isGreyApart ? await work({ width, height, read }) : undefined
    image.close()
    return result
  } catch {
    return undefined
  } finally {
    decoder?.close()
  }
}

export const drawnGrey = (drawn: Drawn): GreyRows => ({
  width: drawn.width,
  height: drawn.height,
  read: (top, rows) => {
    const colours = drawn.rows(top, rows)
    const grey = new Uint8Array(colours.length / 4)
    for (let at = 0; at < grey.length; at++) {
      grey[at] = 0.299 * colours[at * 4]! + 0.587 * colours[at * 4 + 1]! + 0.114 * colours[at * 4 + 2]! + 0.5
    }
    return grey
  },
})

import { jpeg } from './jpeg.ts'
import type { Raster } from './Raster.ts'

/** A picture of the demo world, drawn when somebody looks at it. */
export interface Picture {
  readonly mime: string
  readonly width: number
  readonly height: number
  readonly bytes: () => Promise<Uint8Array<ArrayBuffer>>
  readonly thumb?: () => Promise<Uint8Array<ArrayBuffer>>
}

const THUMB_SIDE = 320

/** `paint` gets how many pixels one unit of the scene has. */
export function drawn(width: number, height: number, longSide: number, paint: (scale: number) => Raster): Picture {
  const scale = longSide / Math.max(width, height)
  return {
    mime: 'image/jpeg',
    width: Math.round(width * scale),
    height: Math.round(height * scale),
    bytes: once(() => jpeg(paint(scale))),
    thumb: once(() => jpeg(paint(THUMB_SIDE / Math.max(width, height)))),
  }
}

export function once<T>(make: () => T | Promise<T>): () => Promise<T> {
  let made: Promise<T> | undefined
  return () => {
    made ??= (async () => make())()
    return made
  }
}

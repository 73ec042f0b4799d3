import type { PhotoPlace, Size } from '#core/photos/photoPlace.ts'
import type { SawaalDabba } from '#data/desk/day-queries/SawaalDinPoora.ts'

/** Where the photo lies, before the fingers have moved it. */
export type SawaalCam = PhotoPlace

export interface StageView {
  /** What the header and the sheet cover. */
  readonly free: { readonly top: number; readonly bottom: number; readonly right: number }
  /** What has to be read; without it the whole page is shown. */
  readonly focus: SawaalDabba | undefined
}

/** Puts a cell, or the whole page, into the middle of what is free, large enough to be read. */
export function stageCamera(photo: Size, area: Size, { free, focus }: StageView): SawaalCam {
  const photoWidth = Math.max(photo.width, 1)
  const photoHeight = Math.max(photo.height, 1)
  const high = Math.max(area.height - free.top - free.bottom, 48)
  const wide = Math.max(area.width - free.right, 1)
  const whole = Math.min(wide / photoWidth, high / photoHeight)
  const centred = (scale: number) => (wide - photoWidth * scale) / 2
  if (!focus) return { scale: whole, x: centred(whole), y: free.top + (high - photoHeight * whole) / 2 }

  const { x, y, w, h } = focus
  const besideIt = wide - 2 * Math.min(16, 0.04 * wide)
  const readable = Math.min(
    besideIt / Math.max(w * photoWidth, 1),
    (0.55 * high) / Math.max(h * photoHeight, 1),
    (2.5 * wide) / photoWidth,
  )
  const scale = Math.max(whole, readable)
  const seen = photoWidth * scale
  const left = wide / 2 - (x + w / 2) * seen
  return {
    scale,
    x: wide >= seen ? centred(scale) : Math.min(0, Math.max(wide - seen, left)),
    y: free.top + high / 2 - (y + h / 2) * photoHeight * scale,
  }
}

/** On the way from one camera to the next. */
export const between = (from: SawaalCam, to: SawaalCam, share: number): SawaalCam => {
  const along = (start: number, end: number) => start + (end - start) * share
  return { scale: along(from.scale, to.scale), x: along(from.x, to.x), y: along(from.y, to.y) }
}

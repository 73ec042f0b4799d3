/** What a page may measure, in pixels of its longer side, per cent and bytes. */
export interface PageLimits {
  readonly minSide: number
  readonly maxSide: number
  readonly quality: number
  readonly maxBytes: number
}

const LOWEST_QUALITY = 60

/** First less quality, then fewer pixels. A small page is never enlarged, and doesn't lose any pixel either. */
export async function shapeWithin(
  longSide: number,
  { minSide, maxSide, quality, maxBytes }: PageLimits,
  encode: (side: number, quality: number) => Promise<Blob>,
): Promise<{ photo: Blob; quality: number }> {
  let side = Math.min(longSide, maxSide)
  for (let now = quality; ; ) {
    const photo = await encode(side, now)
    if (photo.size <= maxBytes) return { photo, quality: now }
    if (now > LOWEST_QUALITY) {
      now = Math.max(LOWEST_QUALITY, now - 10)
      continue
    }
    const next = Math.max(minSide, 1600, Math.floor(side * 0.9))
    if (next >= side || longSide < minSide) return { photo, quality: now }
    side = next
  }
}

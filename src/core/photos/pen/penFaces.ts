import { penFont } from './penText.ts'

/** A typeface of the page, which a worker doesn't know by itself. */
export interface PenFace {
  readonly family: string
  readonly source: string
  readonly weight: string
  readonly unicodeRange: string
}

const known = new Set<string>()

/** For a worker that is to write these words. */
export async function loadFaces(faces: readonly PenFace[], words: string): Promise<void> {
  const { fonts } = self as unknown as { fonts: FontFaceSet }
  for (const { family, source, ...more } of faces) {
    if (known.has(source)) continue
    known.add(source)
    fonts.add(new FontFace(family, source, more))
  }
  // Without the network a phone's own letters are better than no drawing.
  await fonts.load(penFont(20), words).catch(() => {})
}

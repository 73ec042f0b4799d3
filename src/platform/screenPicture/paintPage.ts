import { type PlacedMark, readPage } from './readPage.ts'

/** A finger that comes meanwhile waits no longer than this. */
const SLICE_MS = 6

/** What the browser has drawn, by its text. Most of it is the same in the next picture. */
export type Drawings = ReadonlyMap<string, Promise<HTMLImageElement | undefined>>

/**
 * Paints the visible page in many short pieces of work. Answers the drawings that it took, for the next picture;
 * undefined when it was stopped.
 */
export async function paintPage(
  brush: OffscreenCanvasRenderingContext2D,
  known: Drawings,
  mustStop: () => boolean,
): Promise<Drawings | undefined> {
  let sliceEnds = performance.now() + SLICE_MS
  const rest = async () => {
    await (globalThis.scheduler?.yield?.() ?? new Promise((done) => setTimeout(done)))
    sliceEnds = performance.now() + SLICE_MS
  }
  const marks: PlacedMark[] = []
  const drawings = new Map<string, Promise<HTMLImageElement | undefined>>()
  for (const mark of readPage()) {
    if (mark) marks.push(mark)
    if (mark?.svg && !drawings.has(mark.svg)) drawings.set(mark.svg, known.get(mark.svg) ?? drawingOf(mark.svg))
    if (performance.now() > sliceEnds) await rest()
    if (mustStop()) return undefined
  }
  for (const { paint, svg, place } of marks) {
    const drawing = svg === undefined ? undefined : await drawings.get(svg)
    brush.save()
    const { left, top, width, height } = place.view
    brush.beginPath()
    brush.rect(left, top, width, height)
    brush.clip()
    for (const frame of place.frames) brush.clip(frame)
    brush.globalAlpha = place.opacity
    paint(brush, drawing)
    brush.restore()
    if (performance.now() > sliceEnds) await rest()
    if (mustStop()) return undefined
  }
  return drawings
}

/** A picture that can't be drawn is missing; the others still show the page. */
async function drawingOf(svg: string): Promise<HTMLImageElement | undefined> {
  const image = new Image()
  await new Promise((done) => {
    image.onload = image.onerror = done
    image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
  })
  return image.naturalWidth ? image : undefined
}

/*
 * Turns bitmaps and vector drawings of the page into marks that are painted later. Images,
 * canvases and videos are drawn straight from their element, fitted by `object-fit`. An SVG is
 * copied with its computed looks and serialized; the mark carries that text, and `paintPage` hands
 * the loaded image back to `paint`.
 */
import { looksOf, roundBox } from './boxMarks.ts'
import type { Area, Mark } from './Mark.ts'

const COLOURS =
  'color fill fill-opacity fill-rule stroke stroke-width stroke-opacity stroke-linecap stroke-linejoin stroke-dasharray stroke-dashoffset'
/** Of what lies in a drawing. Its own place and turn are those of its mark. */
const SHAPES =
  'opacity display transform rotate transform-origin transform-box vector-effect font-size font-weight text-anchor'

export function pictureMark(element: Element, box: Area, style: CSSStyleDeclaration): Mark | undefined {
  const size = sizeOf(element)
  // No size, no mark: this covers other elements, images still loading, and videos without a
  // frame, which report 0.
  if (!size?.width || !size.height) return undefined
  const { left, top, width, height } = box
  const fits = [width / size.width, height / size.height] as const
  const isWhole = style.objectFit === 'contain' || style.objectFit === 'scale-down'
  // A picture of 200 by 200 in a box of 100 by 50 has fits of 0.5 and 0.25. `contain` takes 0.25
  // and gives 50 by 50; `cover` takes 0.5 and gives 100 by 100, and the clip cuts what hangs over.
  const grow = isWhole ? Math.min(...fits) : Math.max(...fits)
  const [wide, high] = style.objectFit === 'fill' ? [width, height] : [size.width * grow, size.height * grow]
  const path = roundBox(box, style)
  return {
    paint: (brush) => {
      brush.clip(path)
      brush.drawImage(element as HTMLImageElement, left + (width - wide) / 2, top + (height - high) / 2, wide, high)
    },
  }
}

function sizeOf(element: Element) {
  if (element instanceof HTMLCanvasElement) return element
  if (element instanceof HTMLVideoElement) return { width: element.videoWidth, height: element.videoHeight }
  if (!(element instanceof HTMLImageElement) || !element.complete) return undefined
  // One picture from elsewhere would lock the whole canvas. Our own server's were fetched before they are shown.
  const isOurs = /^(blob|data):/.test(element.currentSrc)
  return isOurs ? { width: element.naturalWidth, height: element.naturalHeight } : undefined
}

export function svgMark(element: SVGElement, { left, top, width, height }: Area): Mark | undefined {
  if (!width || !height) return undefined
  const copy = element.cloneNode(true) as SVGElement
  const copies = [copy, ...copy.querySelectorAll('*')]
  // Both lists run in document order, so one index pairs an element with its copy. The looks are
  // written in because the page's stylesheets don't reach an SVG loaded as an image.
  for (const [index, source] of [element, ...element.querySelectorAll('*')].entries())
    copies[index]?.setAttribute('style', looksOf(getComputedStyle(source), index ? `${COLOURS} ${SHAPES}` : COLOURS))
  copy.setAttribute('width', `${width}`)
  copy.setAttribute('height', `${height}`)
  return {
    svg: new XMLSerializer().serializeToString(copy),
    // A drawing that failed to load is undefined and is left out.
    paint: (brush, drawing) => drawing && brush.drawImage(drawing, left, top, width, height),
  }
}

import type { CaptureContext, SnapdomPlugin } from '@zumer/snapdom'

const NO_BARS = 'no-scroll-bars'

const layerOf = (source: Element) => source.parentElement?.closest(':modal')
const heightOf = (source: Element) => Number.parseInt(getComputedStyle(source).zIndex, 10) || 0

/**
 * Whatever keeps its place on the screen, such as the head of a list that is scrolled, is taken out of its page and laid
 * beside it. Within an open dialog it would then lie below that.
 */
function lift({ clone, nodeMap }: CaptureContext) {
  const copies = [...(nodeMap as ReadonlyMap<HTMLElement, Element>)].filter(([copy]) => copy.parentElement === clone)
  const copyOf = new Map(copies.map(([copy, source]) => [source, copy]))
  const inLayers = copies
    .filter(([, source]) => source.nodeType === Node.ELEMENT_NODE && layerOf(source))
    .sort(([, a], [, b]) => heightOf(a) - heightOf(b))
  for (const [copy, source] of inLayers) {
    copy.style.zIndex = copyOf.get(layerOf(source)!)?.style.zIndex ?? ''
    clone?.append(copy)
  }
  // Phones show none, but a picture of a list would.
  if (clone?.querySelector(`#${NO_BARS}`)) return
  const style = document.createElement('style')
  style.id = NO_BARS
  style.textContent = '* { scrollbar-width: none !important }'
  clone?.append(style)
}

export const liftOverlays: SnapdomPlugin = { name: 'lift overlays', pure: true, beforeRender: lift }

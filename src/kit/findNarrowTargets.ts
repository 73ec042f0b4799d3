const THUMB = 44
const TAPPED = 'button, a, summary, input, textarea, select'

/** How far from its middle, in one direction, a tap still means this element. */
function reachOf(element: Element, x: number, y: number, byX: number, byY: number): number {
  let reach = 0
  while (reach < THUMB) {
    const hit = document.elementFromPoint(x + byX * (reach + 1), y + byY * (reach + 1))
    const meant = hit?.closest(TAPPED) ?? hit?.closest('label')?.control
    if (meant !== element) break
    reach++
  }
  return reach
}

/** Of a slider only the thumb is taken hold of. */
function middleOf(element: Element): readonly [x: number, y: number] {
  const { x, y, width, height } = element.getBoundingClientRect()
  if (!(element instanceof HTMLInputElement) || element.type !== 'range') return [x + width / 2, y + height / 2]
  const share = (element.valueAsNumber - Number(element.min)) / (Number(element.max) - Number(element.min))
  return [x + THUMB / 2 + share * (width - THUMB), y + height / 2]
}

/** For tests: what a thumb would miss, or hit in place of its neighbour. Drawn or not, all around an element counts. */
export function findNarrowTargets(place: Element): string[] {
  const found: string[] = []
  for (const element of place.querySelectorAll<HTMLElement>(TAPPED)) {
    if (element.matches(':disabled') || !element.checkVisibility()) continue
    element.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
    const middle = middleOf(element)
    const wide = 1 + reachOf(element, ...middle, -1, 0) + reachOf(element, ...middle, 1, 0)
    const high = 1 + reachOf(element, ...middle, 0, -1) + reachOf(element, ...middle, 0, 1)
    // An edge that lies between two pixels costs one.
    if (wide < THUMB - 1 || high < THUMB - 1)
      found.push(`Only ${wide} × ${high} to tap: ${element.outerHTML.slice(0, 200)}`)
  }
  return found
}

/*
 * Opens a popover and sets its place by hand from the field's position on the screen.
 * `placeBeside` chooses the side and the height; here that becomes styles, worked out anew at each
 * scroll and resize until unmounting.
 */
import { type RefObject, useLayoutEffect, useRef } from 'react'
import { placeBeside } from './placeBeside.ts'

const EDGE = 12
const WIDEST = 360
/** Between the field and its list. */
const GAP = 6

/** Keeps a popover beside its field, above all that is open, while pages scroll and the keyboard comes. */
export function useListPlace(beside: RefObject<HTMLElement | null>): RefObject<HTMLDivElement | null> {
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const element = list.current!
    const put = () => {
      const field = beside.current!.getBoundingClientRect()
      // The visual viewport is what the keyboard leaves; without it the whole window counts.
      const { offsetTop: top, height } = visualViewport ?? { offsetTop: 0, height: innerHeight }
      const seen = { top, bottom: top + height }
      const { isAbove, maxHeight } = placeBeside(field, seen)
      const width = Math.min(document.documentElement.clientWidth - 2 * EDGE, WIDEST)
      // On a page 390 wide the list is 360 wide, so a field at 40 gets 390 - 12 - 360 = 18.
      const left = Math.max(EDGE, Math.min(field.left, document.documentElement.clientWidth - EDGE - width))
      Object.assign(element.style, {
        left: `${left}px`,
        top: `${isAbove ? field.top - GAP : field.bottom + GAP}px`,
        translate: isAbove ? '0 -100%' : '',
        width: `${width}px`,
        maxHeight: `${maxHeight}px`,
        visibility: field.bottom < seen.top || field.top > seen.bottom ? 'hidden' : '',
      })
    }
    element.showPopover()
    put()
    const over = new AbortController()
    const { signal } = over
    // Scroll events of inner elements don't bubble, so only capturing lets the window hear them.
    addEventListener('scroll', put, { capture: true, passive: true, signal })
    addEventListener('resize', put, { signal })
    visualViewport?.addEventListener('resize', put, { signal })
    visualViewport?.addEventListener('scroll', put, { signal })
    // One abort takes off all four listeners.
    return () => over.abort()
  }, [beside])
  return list
}

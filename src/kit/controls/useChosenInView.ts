import { type RefObject, useEffect } from 'react'

/** On a line that scrolls sideways, what is chosen elsewhere may stand beyond the edge. */
export function useChosenInView(place: RefObject<HTMLElement | null>, value: unknown, scrolls = true) {
  useEffect(() => {
    if (!scrolls || value === undefined) return
    // To measure now would lay out the whole page before what stands around this has asked for its figures.
    const next = requestAnimationFrame(() => {
      const chosen = place.current?.querySelector<HTMLElement>('[aria-pressed="true"]')
      if (!chosen) return
      const middle = chosen.offsetLeft + chosen.offsetWidth / 2
      place.current!.scrollTo({ left: middle - place.current!.clientWidth / 2, behavior: 'smooth' })
    })
    return () => cancelAnimationFrame(next)
  }, [place, value, scrolls])
}

import { type ReactNode, useLayoutEffect, useRef } from 'react'
import styles from './TopStrip.module.css'

const strips = new Set<HTMLElement>()

/** One under the other; the pages below make room for all of them. */
function arrange() {
  let room = 0
  for (const strip of strips) {
    strip.style.top = `${room}px`
    strip.toggleAttribute('data-below', room > 0)
    room += strip.offsetHeight
  }
  const { style } = document.documentElement
  // The first one is clear of the phone's own bar, so nothing below it needs to be.
  for (const [name, value] of Object.entries({ '--strip': `${room}px`, '--safe-top': '0px' })) {
    if (room > 0) style.setProperty(name, value)
    else style.removeProperty(name)
  }
}

/** A strip above whatever is open, for `topPieces`. */
export function TopStrip({ label, children }: { label: string; children: ReactNode }) {
  const place = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const strip = place.current
    if (!strip) return
    strips.add(strip)
    arrange()
    const observer = new ResizeObserver(arrange)
    observer.observe(strip)
    return () => {
      observer.disconnect()
      strips.delete(strip)
      arrange()
    }
  }, [])
  return (
    <section ref={place} className={styles.strip} aria-label={label}>
      {children}
    </section>
  )
}

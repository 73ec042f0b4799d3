import { type ReactNode, useLayoutEffect, useRef } from 'react'
import styles from './TopStrip.module.css'

/** A strip above whatever is open, for `topPieces`. The pages below make room for it. */
export function TopStrip({ label, children }: { label: string; children: ReactNode }) {
  const place = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const strip = place.current
    if (!strip) return
    const { style } = document.documentElement
    const makeRoom = () => {
      style.setProperty('--strip', `${strip.offsetHeight}px`)
      // The strip is clear of the phone's own bar, so nothing below it needs to be.
      style.setProperty('--safe-top', '0px')
    }
    makeRoom()
    const observer = new ResizeObserver(makeRoom)
    observer.observe(strip)
    return () => {
      observer.disconnect()
      style.removeProperty('--strip')
      style.removeProperty('--safe-top')
    }
  }, [])
  return (
    <section ref={place} className={styles.strip} aria-label={label}>
      {children}
    </section>
  )
}

import { observer } from 'mobx-react-lite'
import { type MouseEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { Size } from '#core/photos/photoPlace.ts'
import { PdfPage } from './PdfPage.tsx'
import styles from './PdfPages.module.css'
import type { PdfState } from './PdfState.ts'
import { linkAt } from './pdfPageLinks.ts'
import { type Focus, listenToZoom } from './pdfZoom.ts'

/** Of a page's width: every page gets a box of this height. */
const HEIGHT = Math.SQRT2
const GAP = 8
const EDGE = 8

interface Props {
  pdf: PdfState
  maxZoom: number
  testId?: string
}

/** The pages below each other, to scroll and to zoom. Only those near the screen are there. */
export const PdfPages = observer(function PdfPages({ pdf, maxZoom, testId }: Props) {
  const scroller = useRef<HTMLDivElement>(null)
  const focus = useRef<Focus>(undefined)
  const [area, setArea] = useState<Size>({ width: 0, height: 0 })
  /** How far it is scrolled, in pages: a zoom doesn't change that, and whatever a finger holds must stay. */
  const [place, setPlace] = useState(0)
  const [zoom, setZoom] = useState(1)
  const pageWidth = Math.min(900, Math.max(100, area.width - 2 * EDGE))
  const box = { width: pageWidth * zoom, height: pageWidth * HEIGHT * zoom }
  const extent = box.height + GAP
  const top = place * extent

  useEffect(() => {
    const size = new ResizeObserver(([entry]) => {
      if (entry) setArea({ width: entry.contentRect.width, height: entry.contentRect.height })
    })
    size.observe(scroller.current!)
    return () => size.disconnect()
  }, [])

  useEffect(
    () =>
      listenToZoom(scroller.current!, (change, at) => {
        focus.current = at
        setZoom((old) => Math.min(maxZoom, Math.max(1, change(old))))
      }),
    [maxZoom],
  )

  const before = useRef(extent)
  useLayoutEffect(() => {
    const { current: view } = scroller
    const grown = extent / before.current
    before.current = extent
    if (!view || grown === 1) return
    // What lies under the fingers stays there; when the phone was turned, what stands at the top.
    const { x, y } = focus.current ?? { x: 0, y: 0 }
    focus.current = undefined
    view.scrollTo((view.scrollLeft + x) * grown - x, (view.scrollTop + y) * grown - y)
  }, [extent])

  const scrolled = () => {
    const scrolledTo = scroller.current!.scrollTop / extent
    setPlace(scrolledTo)
    const page = Math.floor(scrolledTo + 0.5) + 1
    pdf.see(Math.min(pdf.pageCount, Math.max(1, page)))
  }
  const follow = (page: number, event: MouseEvent<HTMLElement>) => {
    const place = event.currentTarget.getBoundingClientRect()
    const found = pdf.links.get(page)
    const target = found && linkAt(found, box, event.clientX - place.left, event.clientY - place.top)
    if (target && target <= pdf.pageCount) {
      scroller.current!.scrollTo({ top: (target - 1) * extent, behavior: 'smooth' })
    }
  }

  const first = Math.max(1, Math.floor((top - area.height) / extent) + 1)
  const last = Math.min(pdf.pageCount, Math.ceil((top + 2 * area.height) / extent))
  const isOnScreen = (page: number) => page * extent > top && (page - 1) * extent < top + area.height
  const near = area.width ? Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index) : []
  return (
    <div ref={scroller} className={styles.pages} onScroll={scrolled} data-testid={testId}>
      <div
        className={styles.paper}
        style={{ width: box.width + 2 * EDGE, height: EDGE + pdf.pageCount * extent + 2 * EDGE }}
      >
        {near.map((page) => (
          <div
            key={page}
            className={styles.page}
            style={{ ...box, top: EDGE + (page - 1) * extent }}
            data-testid={`inline-pdf-page-${page}`}
          >
            {pdf.pictures && (
              <PdfPage
                pictures={pdf.pictures}
                page={page}
                width={pageWidth}
                zoom={zoom}
                isOnScreen={isOnScreen(page)}
              />
            )}
            {pdf.links.has(page) && (
              // biome-ignore lint/a11y/noStaticElementInteractions: where the links lie is known to the file alone
              // biome-ignore lint/a11y/useKeyWithClickEvents: whoever has a keyboard scrolls with it
              <div
                className={styles.links}
                data-testid={`inline-pdf-links-${page}`}
                onClick={(event) => follow(page, event)}
              />
            )}
          </div>
        ))}
      </div>
    </div>
  )
})

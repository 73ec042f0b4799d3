import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { PullToRefresh } from '#kit/layout/PullToRefresh.tsx'
import styles from './InboxScrollView.module.css'

/** How far a list was scrolled when another one took its place. */
export interface ScrollPlace {
  scrollTop: number
}

interface Props {
  kept: ScrollPlace

  /** Missing where it stands above the whole home. */
  header: { readonly title: string; readonly scope: ReactNode; readonly actions: ReactNode } | false
  /** Scrolls away above the list. */
  top: ReactNode
  onRefresh: () => Promise<unknown>
  children: ReactNode
}

/** From seeing a row to touching it. */
const AIM_MS = 500

const dropKeyboard = () => {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
}

/** The large title folds into the bar while the list is scrolled; the browser does that by itself. */
export function InboxScrollView({ kept, header, top, onRefresh, children }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const above = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const scroller = place.current?.querySelector('[data-testid="v2-inbox-scroll"]')
    if (!scroller) return
    // Even to set 0, the browser would have to lay out the whole new home at once.
    if (kept.scrollTop) scroller.scrollTop = kept.scrollTop
    return () => {
      kept.scrollTop = scroller.scrollTop
    }
  }, [kept])
  useLayoutEffect(() => {
    let height: number | undefined
    const growth = new ResizeObserver(() => {
      const { offsetHeight } = above.current!
      // Something has come or gone above the rows: a finger on its way would open the chat beside the one it meant.
      if (height !== undefined && offsetHeight !== height) {
        list.current!.animate({ pointerEvents: ['none', 'none'] }, AIM_MS)
      }
      height = offsetHeight
    })
    growth.observe(above.current!)
    return () => growth.disconnect()
  }, [])
  return (
    <div ref={place} className={styles.place} onTouchMove={dropKeyboard}>
      <PullToRefresh onRefresh={onRefresh} testId="v2-inbox-scroll">
        {header && (
          <>
            <header className={styles.bar} data-testid="v2-inbox-scroll-header">
              <span className={styles.small} aria-hidden="true" data-testid="v2-inbox-small-title">
                {header.title}
              </span>
              <span className={styles.scope}>{header.scope}</span>
              {header.actions}
            </header>
            <h1 className={styles.large} data-testid="v2-inbox-large-title">
              {header.title}
            </h1>
          </>
        )}
        <div ref={above} className={styles.above}>
          {top}
        </div>
        <div ref={list} className={styles.list}>
          {children}
        </div>
      </PullToRefresh>
    </div>
  )
}

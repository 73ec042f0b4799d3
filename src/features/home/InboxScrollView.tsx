import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { HeadedScroll, type ScrollHead } from '#kit/layout/HeadedScroll.tsx'
import { StillTop, type TopSize } from '#kit/layout/StillTop.tsx'
import styles from './InboxScrollView.module.css'

/** How a list stood when another one took its place. */
export interface ScrollPlace {
  scrollTop: number
  top?: TopSize | undefined
}

interface Props {
  kept: ScrollPlace
  /** Missing where it stands above the whole home. */
  head: ScrollHead | false
  /** Scrolls away above the list. */
  top: ReactNode
  onRefresh: () => Promise<unknown>
  onReturn?: () => Promise<unknown>
  children: ReactNode
}

/** The list of chats, and above it what scrolls away with the title. */
export const InboxScrollView = ({ head, onRefresh, onReturn, ...rows }: Props) => (
  <HeadedScroll head={head} onRefresh={onRefresh} onReturn={onReturn} testId="v2-inbox">
    <Rows {...rows} />
  </HeadedScroll>
)

function Rows({ kept, top, children }: Pick<Props, 'kept' | 'top' | 'children'>) {
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    // Not by `usePageScroll`, which knows the place only a moment later.
    const rows = list.current!
    const scroller = rows.parentElement!
    const scroll = () => {
      scroller.scrollTop = kept.scrollTop
    }
    // In the first picture the rows get their true heights, and the browser moves the list along.
    const sizes = new ResizeObserver(scroll)
    // Even to set 0, the browser would have to lay out the whole new home at once.
    if (kept.scrollTop) {
      scroll()
      sizes.observe(rows)
      requestAnimationFrame(() => requestAnimationFrame(() => sizes.disconnect()))
    }
    return () => {
      sizes.disconnect()
      kept.scrollTop = scroller.scrollTop
    }
  }, [kept])
  const keepSize = (size: TopSize) => {
    kept.top = size
  }
  return (
    <>
      <StillTop last={kept.top} onSize={keepSize}>
        {top}
      </StillTop>
      <div ref={list} className={styles.list}>
        {children}
      </div>
    </>
  )
}

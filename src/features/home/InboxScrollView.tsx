import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { HeadedScroll, type ScrollHead, usePageScroll } from '#kit/layout/HeadedScroll.tsx'
import styles from './InboxScrollView.module.css'

/** How far a list was scrolled when another one took its place. */
export interface ScrollPlace {
  scrollTop: number
}

interface Props {
  kept: ScrollPlace
  /** Missing where it stands above the whole home. */
  head: ScrollHead | false
  /** Scrolls away above the list. */
  top: ReactNode
  onRefresh: () => Promise<unknown>
  children: ReactNode
}

/** From seeing a row to touching it. */
const AIM_MS = 500

/** The list of chats, and above it what scrolls away with the title. */
export const InboxScrollView = ({ head, onRefresh, ...rows }: Props) => (
  <HeadedScroll head={head} onRefresh={onRefresh} testId="v2-inbox">
    <Rows {...rows} />
  </HeadedScroll>
)

function Rows({ kept, top, children }: Pick<Props, 'kept' | 'top' | 'children'>) {
  const place = usePageScroll()
  const above = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const scroller = place?.current
    if (!scroller) return
    // Even to set 0, the browser would have to lay out the whole new home at once.
    if (kept.scrollTop) scroller.scrollTop = kept.scrollTop
    return () => {
      kept.scrollTop = scroller.scrollTop
    }
  }, [kept, place])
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
    <>
      <div ref={above} className={styles.above}>
        {top}
      </div>
      <div ref={list} className={styles.list}>
        {children}
      </div>
    </>
  )
}

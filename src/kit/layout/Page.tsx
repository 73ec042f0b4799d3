import type { ReactNode } from 'react'
import type { Work } from '#core/drafts/Work.ts'
import { useLayerWork } from '#kit/stack/useLayer.ts'
import type { LookName } from '#kit/theme/LookName.ts'
import styles from './Page.module.css'
import { PullToRefresh } from './PullToRefresh.tsx'

interface Props {
  top?: ReactNode
  /** Stays at the lower edge, above the keyboard. */
  bottom?: ReactNode
  /** Space around the content, as in CSS. */
  pad?: string
  /** The content scrolls by itself: a long list. */
  ownScroll?: boolean
  onRefresh?: () => Promise<unknown>
  look?: LookName
  testId?: string
  /** All that is entered here, unless it stands in `SureFields`. */
  work?: Work | undefined
  children: ReactNode
}

/** A screen: a bar, what scrolls between, and what stays below. */
export function Page({ top, bottom, pad, ownScroll, onRefresh, look, testId, work, children }: Props) {
  useLayerWork(work)
  const content = (
    <div className={styles.content} style={{ padding: pad }}>
      {children}
    </div>
  )
  return (
    <div className={styles.page} data-look={look} data-testid={testId}>
      {top}
      <div className={ownScroll ? styles.own : styles.main}>
        {ownScroll ? children : onRefresh ? <PullToRefresh onRefresh={onRefresh}>{content}</PullToRefresh> : content}
      </div>
      {bottom && <div className={styles.bottom}>{bottom}</div>}
    </div>
  )
}

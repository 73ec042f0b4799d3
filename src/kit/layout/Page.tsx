import type { ReactNode } from 'react'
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
  /** What is typed here is on the phone, and there again when the page opens anew. */
  isKept?: boolean | undefined
  children: ReactNode
}

/** A screen: a bar, what scrolls between, and what stays below. */
export function Page({ top, bottom, pad, ownScroll, onRefresh, look, testId, isKept, children }: Props) {
  const content = (
    <div className={styles.content} style={{ padding: pad }}>
      {children}
    </div>
  )
  return (
    <div className={styles.page} data-look={look} data-testid={testId} data-kept={isKept || undefined}>
      {top}
      <div className={ownScroll ? styles.own : styles.main}>
        {ownScroll ? children : onRefresh ? <PullToRefresh onRefresh={onRefresh}>{content}</PullToRefresh> : content}
      </div>
      {bottom && <div className={styles.bottom}>{bottom}</div>}
    </div>
  )
}

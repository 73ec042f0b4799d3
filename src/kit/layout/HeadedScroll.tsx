import { createContext, type ReactNode, type RefObject, useContext, useEffect, useMemo, useRef } from 'react'
import styles from './HeadedScroll.module.css'
import { PullToRefresh } from './PullToRefresh.tsx'

export interface ScrollHead {
  readonly title: string
  /** The button that chooses the shop. */
  readonly scope: ReactNode
  readonly actions: ReactNode
}

interface Props {
  /** Missing where it stands above the whole page. */
  head: ScrollHead | false
  /** The place that scrolls is "…-scroll", the titles are "…-large-title" and "…-small-title". */
  testId: string
  onRefresh?: () => Promise<unknown>
  /** After a long absence; the same unless given. */
  onReturn?: () => Promise<unknown>
  children: ReactNode
}

type Loads = Set<() => Promise<unknown>>

const PageContext = createContext<{ place: RefObject<HTMLDivElement | null>; loads: Loads } | null>(null)

const dropKeyboard = () => {
  if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur()
}

/**
 * A page under a large title, which folds into the bar while the page is scrolled; the browser does that by itself.
 * What is to stay under the bar is sticky at `top: var(--bar)`.
 */
export function HeadedScroll({ head, testId, onRefresh, onReturn = onRefresh, children }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const page = useMemo(() => ({ place, loads: new Set() as Loads }), [])
  const renew = (own: typeof onRefresh) => Promise.all([own?.(), ...[...page.loads].map((load) => load())])
  return (
    <div className={styles.frame} data-headed={head ? '' : undefined} onTouchMove={dropKeyboard}>
      <PullToRefresh
        place={place}
        onRefresh={() => renew(onRefresh)}
        onReturn={() => renew(onReturn)}
        testId={`${testId}-scroll`}
      >
        {head && (
          <>
            <header className={styles.bar} data-testid={`${testId}-scroll-header`}>
              <span className={styles.small} aria-hidden="true" data-testid={`${testId}-small-title`} data-lines="1">
                {head.title}
              </span>
              <span className={styles.scope}>{head.scope}</span>
              {head.actions}
            </header>
            <h1 className={styles.large} data-testid={`${testId}-large-title`}>
              {head.title}
            </h1>
          </>
        )}
        <PageContext value={page}>{children}</PageContext>
      </PullToRefresh>
    </div>
  )
}

/** What this piece loads anew when the page around it is pulled down. */
export function useRefresh(load: () => Promise<unknown>): void {
  const loads = useContext(PageContext)?.loads
  useEffect(() => {
    loads?.add(load)
    return () => void loads?.delete(load)
  }, [loads, load])
}

/** The place that scrolls around this piece: a list of thousands of rows draws those in it. */
export const usePageScroll = (): RefObject<HTMLDivElement | null> | undefined => useContext(PageContext)?.place

import { type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Ring } from '../controls/Ring.tsx'
import { RefreshIcon } from '../icons.ts'
import { listenForDrag } from '../touch/listenForDrag.ts'
import styles from './PullToRefresh.module.css'

/** How far the mark comes down before letting go refreshes. */
const ENOUGH = 64

interface Pull {
  /** Belongs as `data-running` on the frame around the place, which cuts off what sticks out. */
  readonly isRunning: boolean
  /** Belongs into the place itself. */
  readonly mark: ReactNode
}

/** Lets a place that scrolls be pulled down at its top. The mark turns until the promise ends. */
export function usePull(place: RefObject<HTMLElement | null>, onRefresh: () => Promise<unknown>): Pull {
  const [isRunning, setRunning] = useState(false)
  const { processing } = useTexts(commonTexts)
  const refresh = useRef(onRefresh)
  useLayoutEffect(() => {
    refresh.current = onRefresh
  })

  useLayoutEffect(() => {
    const element = place.current
    if (!element || isRunning) return
    const show = (pull: number | undefined) => {
      element.toggleAttribute('data-pulled', pull !== undefined)
      element.style.setProperty('--pull', `${pull ?? 0}px`)
    }
    // The further, the harder.
    const pullOf = (distance: number) => Math.min(distance / 2, ENOUGH * 1.5)
    return listenForDrag(element, {
      begin: () => 'down',
      move: (distance) => show(Math.max(0, pullOf(distance))),
      end: (distance) => {
        show(undefined)
        if (pullOf(distance) < ENOUGH) return
        setRunning(true)
        void refresh.current().finally(() => setRunning(false))
      },
    })
  }, [place, isRunning])

  const mark = (
    <div className={styles.mark} role="status" aria-label={isRunning ? processing : undefined}>
      {isRunning ? <Ring /> : <RefreshIcon width={20} />}
    </div>
  )
  return { isRunning, mark }
}

import { reaction } from 'mobx'
import { useEffect, useMemo, useState } from 'react'
import { sameJson } from '#core/json/sameJson.ts'
import { useRefresh } from '#kit/layout/HeadedScroll.tsx'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { NodeData } from './NodeData.ts'
import type { SDUIAPIBinding } from './ScreenDocument.ts'
import { useScreen } from './SDUIContext.ts'

const NEXT_TRY_MS = 60_000

/** What a node shows of the page's period; of no period where `isOfPeriod` is false. */
export function useNodeData(binding: SDUIAPIBinding | undefined, isOfPeriod = true): NodeData {
  const app = useApp()
  const screen = useScreen()
  const dateFilter = isOfPeriod ? screen.dateFilter : undefined
  const asked = useSame(binding)
  const today = dateFilter && screen.today
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was loaded yesterday doesn't stand under today's words
  const data = useMemo(() => new NodeData(app, asked, dateFilter), [app, asked, dateFilter, today])
  useEffect(() => {
    data.begin()
    return data.stop
  }, [data])
  useRefresh(data.load)
  useNextTry(() => !data.isPost && data.mana?.kind === 'serverUnavailable' && data.failure, data.load)
  return data
}

/** A failing server is asked again each minute, as the notice says, while somebody looks at the page. */
export function useNextTry(isDue: () => unknown, load: () => Promise<unknown>) {
  const { clock, lifecycle } = useApp().platform
  const isOnTop = useIsOnTop()
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is due is observed
  useEffect(() => {
    let cancel = () => {}
    const stop = reaction(
      isDue,
      (due) => {
        cancel()
        if (due) cancel = clock.every(NEXT_TRY_MS, () => lifecycle.state === 'front' && isOnTop() && load())
      },
      { fireImmediately: true },
    )
    return () => {
      stop()
      cancel()
    }
  }, [clock, lifecycle, isOnTop, load])
}

/** The same object for as long as it says the same: a document that comes anew changes most nodes in nothing. */
function useSame<T>(value: T): T {
  const [kept, keep] = useState(value)
  if (kept === value || sameJson(kept, value)) return kept
  keep(value)
  return value
}

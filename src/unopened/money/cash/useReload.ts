import { useEffect, useReducer } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { type CashListName, CashLists } from './CashLists.ts'

/** Loads these lists again and again, as long as somebody looks at the page. `names` stays the same list. */
export function useReload(seconds: number, names: readonly CashListName[]): void {
  const app = useApp()
  const isOnTop = useIsOnTop()
  useEffect(() => {
    const { clock, lifecycle } = app.platform
    return clock.every(seconds * 1000, () => {
      if (lifecycle.state === 'front' && isOnTop()) void app.get(CashLists).stale(...names)
    })
  }, [app, isOnTop, seconds, names])
}

/** The server's time, by which requests run out. The view is drawn each second until `isOver`. */
export function useServerNow(isOver = false): Date {
  const app = useApp()
  const [, draw] = useReducer((count: number) => count + 1, 0)
  useEffect(() => (isOver ? undefined : app.platform.clock.every(1000, draw)), [app, isOver])
  return app.get(ServerClock).now()
}

import { useEffect, useReducer } from 'react'
import { atEachMidnight } from '#core/async/atEachMidnight.ts'
import { endAll } from '#core/async/endAll.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { useApp } from '../useApp.ts'

/**
 * For a view that names days: also on an open screen, "today" is another one after midnight. It is the server's time, by
 * which things are entered and asked for: a phone's date may be wrong.
 */
export function useNow(): Date {
  const app = useApp()
  const clock = app.get(ServerClock)
  const { lifecycle } = app.platform
  const [, renew] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    return endAll([atEachMidnight(renew, clock), lifecycle.onChange((state) => void (state === 'front' && renew()))])
  }, [clock, lifecycle])
  return clock.now()
}

export const useToday = (): IsoDay => businessToday(useNow())

import { useEffect, useReducer } from 'react'
import { atNextMidnight } from '#core/async/atNextMidnight.ts'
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
    let cancel = () => {}
    const wait = () => {
      cancel()
      cancel = atNextMidnight(() => {
        renew()
        wait()
      }, clock)
    }
    wait()
    const stop = lifecycle.onChange((state) => {
      if (state !== 'front') return
      renew()
      wait()
    })
    return () => {
      cancel()
      stop()
    }
  }, [clock, lifecycle])
  return clock.now()
}

export const useToday = (): IsoDay => businessToday(useNow())

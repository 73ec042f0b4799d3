import { useEffect, useReducer } from 'react'
import { atNextMidnight } from '#core/async/atNextMidnight.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type IsoDay, phoneToday } from '#core/time/businessDay.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { useApp } from '../useApp.ts'

/** For a view that names days: also on an open screen, "today" is another one after midnight. */
export const useNow = (): Date => useTimeOf(useApp().platform.clock)

/** The server's, for which things are entered: by the phone's midnight it may still have the day before. */
export const useToday = (): IsoDay => phoneToday(useTimeOf(useApp().get(ServerClock)))

function useTimeOf(clock: Pick<Clock, 'now' | 'after'>): Date {
  const { lifecycle } = useApp().platform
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

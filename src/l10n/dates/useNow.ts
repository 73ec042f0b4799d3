import { useEffect, useReducer } from 'react'
import { atNextMidnight } from '#core/async/atNextMidnight.ts'
import { useApp } from '../useApp.ts'

/** For a view that names days: also on an open screen, "today" is another one after midnight. */
export function useNow(): Date {
  const { clock, lifecycle } = useApp().platform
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

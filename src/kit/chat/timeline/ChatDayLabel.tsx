import { useEffect, useReducer } from 'react'
import { atNextMidnight } from '#core/async/atNextMidnight.ts'
import { dayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** The name of a day, which becomes "Yesterday" at midnight also on an open screen. */
export function ChatDayLabel({ time }: { time: Date }) {
  const t = useTexts(dateTexts)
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
  return <>{dayLabel(t, time, clock.now())}</>
}

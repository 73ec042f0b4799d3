import { type ReactNode, useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import { Stopwatch } from './Stopwatch.ts'

interface Props {
  deadline: Date
  /** The server's time when it told the deadline. */
  serverNow: Date
  /** Draws what is left, in milliseconds: 0 from the end on. */
  children: (left: number) => ReactNode
}

/** When each was first shown: a list takes its rows away when they are scrolled out of sight, and draws them anew. */
const firstShown = new WeakMap<Date, number>()

function sinceFirstShown(serverNow: Date): number {
  const now = performance.now()
  const first = firstShown.get(serverNow) ?? now
  firstShown.set(serverNow, first)
  return now - first
}

/** What is left until the server's deadline, each second anew. The phone's clock has no say in it. */
export const UndoCountdown = (props: Props) => <Countdown key={props.serverNow.getTime()} {...props} />

function Countdown({ deadline, serverNow, children }: Props) {
  const { platform } = useApp()
  const [before] = useState(() => sinceFirstShown(serverNow))
  const [passed, setPassed] = useState(before)
  useEffect(() => {
    const watch = new Stopwatch(platform)
    const tick = () => setPassed(before + watch.ms)
    const ends = [watch.end, platform.clock.every(1000, tick), platform.lifecycle.onChange(tick)]
    return () => {
      for (const end of ends) end()
    }
  }, [platform, before])
  return children(Math.max(0, deadline.getTime() - serverNow.getTime() - passed))
}

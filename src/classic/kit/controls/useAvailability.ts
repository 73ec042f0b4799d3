import { useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import { Availability } from './Availability.ts'

interface Asked<Answer> {
  /** What is asked about; texts that mean the same have the same key. undefined: not complete yet. */
  readonly key: string | undefined
  readonly check: (() => Promise<Answer>) | undefined
  readonly whenFailed: Answer
  readonly pauseMs: number
}

/** Asks whether what stands in a field is still free. Used inside an observer. */
export function useAvailability<Answer>({ key, check, whenFailed, pauseMs }: Asked<Answer>) {
  const { clock } = useApp().platform
  const [state] = useState(() => new Availability<Answer>(clock, pauseMs))
  const ask = () => {
    if (key && check) state.check({ key, ask: check, whenFailed })
    else state.clear()
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another text is a new question
  useEffect(ask, [key])
  useEffect(() => () => state.clear(), [state])
  return { answer: state.answer, isChecking: state.isChecking, askAgain: ask }
}

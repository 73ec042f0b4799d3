import { useEffect } from 'react'
import { useToday } from '#l10n/dates/useNow.ts'

/** For as long as the page is shown, and anew each day: a phone that lay open overnight has another yesterday. */
export function useFollowing(state: { follow(): () => void }) {
  const today = useToday()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the day is what has changed
  useEffect(() => state.follow(), [state, today])
}

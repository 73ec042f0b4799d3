import { useEffect } from 'react'
import { useApp } from '#l10n/useApp.ts'

const ASK_AGAIN_MS = 60_000

/** Asks for a newer app while the view is open. Once there is one, the answer lets it in; only an `observer` sees that. */
export function useWaitingUpdate(): (() => void) | undefined {
  const { updates, clock } = useApp().platform
  useEffect(() => {
    void updates.look()
    return clock.every(ASK_AGAIN_MS, () => void updates.look())
  }, [updates, clock])
  return updates.waiting ? updates.takeOver : undefined
}

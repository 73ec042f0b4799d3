import { useEffect } from 'react'
import { endAll } from '#core/async/endAll.ts'
import { useApp } from '#l10n/useApp.ts'

const RENEW_MS = 60_000

/**
 * The shop goes on selling while somebody counts: by the books of an hour ago, cash and bottles would seem to be
 * missing.
 */
export function useNewBooks(load: () => unknown): void {
  const { clock, lifecycle } = useApp().platform
  useEffect(() => {
    const renew = () => void (lifecycle.state === 'front' && load())
    return endAll([clock.every(RENEW_MS, renew), lifecycle.onChange(renew)])
  }, [clock, lifecycle, load])
}

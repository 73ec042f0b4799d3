import { useEffect, useEffectEvent } from 'react'
import { useApp } from '#l10n/useApp.ts'

/** What couldn't be had is asked for again as soon as the phone has a network. false: nothing is missing. */
export function useOnceOnline(load: (() => unknown) | false): void {
  const { connectivity } = useApp().platform
  const again = useEffectEvent(() => (load ? load() : undefined))
  const isMissing = load !== false
  useEffect(
    () => (isMissing ? connectivity.onChange((kind) => kind !== 'none' && void again()) : undefined),
    [connectivity, isMissing],
  )
}

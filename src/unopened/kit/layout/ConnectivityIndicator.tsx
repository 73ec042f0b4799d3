/*
 * Shows a strip while the platform reports no network and follows its changes.
 */
import { useEffect, useReducer } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { NoNetworkIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'

/** Above older pages: nothing while the phone has a network. */
export function ConnectivityIndicator() {
  const { connectivity } = useApp().platform
  // kind is read afresh in each render, so the count's value is of no interest: raising it just
  // brings about that render.
  const [, renew] = useReducer((count: number) => count + 1, 0)
  // What onChange returns becomes the effect's cleanup.
  useEffect(() => connectivity.onChange(renew), [connectivity])
  if (connectivity.kind !== 'none') return null
  return (
    <Strip tone="bad" icon={<NoNetworkIcon />} testId="no-connection">
      No Connection
    </Strip>
  )
}

import { type FunctionComponent, Suspense, useEffect, useState } from 'react'
import { useApp } from '#l10n/useApp.ts'
import { CatchFaults } from './CatchFaults.tsx'
import type { Loaded } from './Door.ts'
import { ScreenFault } from './ScreenFault.tsx'
import { Waiting } from './Waiting.tsx'

interface Props<T> {
  view: Loaded<T>
  props: T
  /** The way out while it loads or when it fails. */
  onLeave?: () => void
  /** It fills only a part of the screen. */
  isPart?: boolean
}

/** A screen from a file of its own: at once when it is there, else with a ring until it comes. */
export function LoadedView<T extends object>({ view, props, onLeave, isPart = false }: Props<T>) {
  const { View, failed, load } = useLoaded(view)
  const { updates } = useApp().platform
  if (View) {
    return (
      <CatchFaults fallback={(again) => <ScreenFault kind="fault" onRetry={again} onLeave={onLeave} />}>
        <Suspense fallback={<Waiting isScreen={!isPart} />}>
          <View {...props} />
        </Suspense>
      </CatchFaults>
    )
  }
  // A line that only failed for a moment is no reason to take away all that is open.
  const again = async () => {
    if (!(await load())) void updates.leaveOldBuild()
  }
  if (failed) return <ScreenFault kind="notOpened" onRetry={again} onLeave={onLeave} />
  return <Waiting isScreen={!isPart} />
}

export function useLoaded<T>(view: Loaded<T>) {
  const [state, setState] = useState<{ View?: FunctionComponent<T>; failed?: boolean }>({ View: view.view })
  const load = () => {
    setState({})
    return view.load().then(
      (View) => {
        setState({ View })
        return true
      },
      () => {
        setState({ failed: true })
        return false
      },
    )
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each view
  useEffect(() => {
    // Fetched early, it may have come since this was drawn.
    if (!state.View || state.View !== view.view) void load()
  }, [view])
  return { ...state, load }
}

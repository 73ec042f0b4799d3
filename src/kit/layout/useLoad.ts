import { type DependencyList, useEffect, useMemo } from 'react'
import type { App } from '#core/App.ts'
import { useApp } from '#l10n/useApp.ts'
import { useRefresh } from './HeadedScroll.tsx'

interface Loaded {
  readonly load: () => Promise<void>
  readonly stop: () => void
  /** Where `load` takes away what is there. */
  readonly refresh?: () => Promise<void>
}

/**
 * A `Load` or `PagedLoad` that a view makes for itself, read at once and when the page is pulled down: `useLoad((app) => new Load(app, …), [shopId])`.
 * Whatever it reads by stands in the list, so that another shop gets another one.
 */
export function useLoad<L extends Loaded>(make: (app: App) => L, readBy: DependencyList): L {
  const app = useApp()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the linter checks the list where it is written
  const load = useMemo(() => make(app), [app, ...readBy])
  useEffect(() => {
    void load.load()
    return load.stop
  }, [load])
  useRefresh(load.refresh ?? load.load)
  return load
}

import { when } from 'mobx'
import { createContext, useCallback, useContext, useEffect, useLayoutEffect } from 'react'
import type { Work } from '#core/drafts/Work.ts'
import { pageStack } from './PageStack.ts'
import type { StackEntry } from './StackEntry.ts'

export const LayerContext = createContext<StackEntry | null>(null)

/** While `busy`, the back gesture, Escape and a tap outside don't close the page or sheet that this view stands in. */
export function useBusy(busy: boolean) {
  const entry = useContext(LayerContext)
  useEffect(() => {
    if (!busy || !entry) return
    const { promise, resolve } = Promise.withResolvers<void>()
    void pageStack.holdOpen(entry, promise)
    return resolve
  }, [busy, entry])
}

/** Takes the back gesture of the page or sheet that this view stands in: it doesn't close by itself then. */
export function useBack(onBack: (() => void) | undefined) {
  const entry = useContext(LayerContext)
  // Both run in one go: no gesture comes in between.
  useLayoutEffect(() => {
    if (!entry) return
    entry.onBack = onBack
    return () => {
      entry.onBack = undefined
    }
  }, [entry, onBack])
}

/** Before something else closes the page or sheet that this view stands in, the user is asked when this would be lost. */
export function useLayerWork(work: Work | undefined) {
  const entry = useContext(LayerContext)
  useLayoutEffect(() => {
    if (!entry || !work) return
    entry.works = [...entry.works, work]
    return () => {
      entry.works = entry.works.toSpliced(entry.works.indexOf(work), 1)
    }
  }, [entry, work])
}

/** The same for a navigation, whose pages may take the gesture themselves. */
export function useBackAround(onBack: () => void) {
  const entry = useContext(LayerContext)
  useLayoutEffect(() => {
    if (!entry) return
    entry.backAround = onBack
    return () => {
      entry.backAround = undefined
    }
  }, [entry, onBack])
}

/**
 * Runs until the page or sheet that this view stands in is closed. An effect alone ends only when its last picture has
 * gone: whoever opens the same again at once would be there before. `what` it runs for, when that may change.
 */
export function useWhileOpen(start: () => (() => void) | undefined | void, what?: unknown) {
  const entry = useContext(LayerContext)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each view, and for each thing
  useEffect(() => {
    let end = start()
    const finish = () => {
      end?.()
      end = undefined
    }
    const stopWaiting = entry && when(() => !entry.isOpen, finish)
    return () => {
      stopWaiting?.()
      finish()
    }
  }, [entry, what])
}

/** Tells whenever it is asked: whether nothing lies over the page or sheet that this view stands in. */
export function useIsOnTop(): () => boolean {
  const entry = useContext(LayerContext)
  return useCallback(() => (pageStack.open.at(-1) ?? null) === entry, [entry])
}

import { useMemo } from 'react'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { useApp } from '#l10n/useApp.ts'
import type { TopSize } from './StillTop.tsx'

/** For a `StillTop`: the size that it had last time under this name, also after a restart. At first it is `rem` high. */
export function useKeptTop(name: string, rem: number) {
  const memory = useApp().get(OwnMemory)
  const last = useMemo(() => {
    const kept = memory.read(name) as TopSize | undefined
    if (kept?.width === innerWidth) return kept
    const letters = Number.parseFloat(getComputedStyle(document.documentElement).fontSize)
    return { width: innerWidth, height: rem * letters, isGuess: true }
  }, [memory, name, rem])
  return { last, onSize: (size: TopSize) => memory.write(name, size) }
}

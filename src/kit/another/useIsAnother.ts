import { useState } from 'react'
import type { IsAnother } from '#core/pending/EqualEntry.ts'
import { useApp } from '#l10n/useApp.ts'
import { askWhetherAnother } from './askWhetherAnother.ts'

/** For a form, which may close when there is nothing more to enter. Each of a colleague's entries is asked about once. */
export function useIsAnother(close?: () => void): IsAnother {
  const app = useApp()
  const [others] = useState(() => new Set<string>())
  return async (equal) => {
    if (others.has(equal.id)) return true
    const isAnother = await askWhetherAnother(app, equal)
    if (isAnother) others.add(equal.id)
    if (isAnother === false) close?.()
    return isAnother
  }
}

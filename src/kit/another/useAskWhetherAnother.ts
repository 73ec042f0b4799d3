import { useEffect, useEffectEvent } from 'react'
import type { SureSave } from '#core/pending/SureSave.ts'
import { useApp } from '#l10n/useApp.ts'
import { askWhetherAnother } from './askWhetherAnother.ts'

/** For a form, which may close when there is nothing more to enter. Each of a colleague's entries is asked about once. */
export function useAskWhetherAnother(saving: SureSave, close?: () => void): void {
  const app = useApp()
  const leave = useEffectEvent(() => close?.())
  useEffect(() => {
    const others = new Set<string>()
    saving.isAnother = async (equal) => {
      if (others.has(equal.id)) return true
      const isAnother = await askWhetherAnother(app, equal)
      if (isAnother) others.add(equal.id)
      if (isAnother === false) leave()
      return isAnother
    }
  }, [app, saving])
}

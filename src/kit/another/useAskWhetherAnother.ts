import { useEffect, useEffectEvent } from 'react'
import type { SureSave } from '#core/pending/SureSave.ts'
import { useApp } from '#l10n/useApp.ts'
import { askOnceWhetherAnother } from './askWhetherAnother.ts'

/** For a form, which may close when there is nothing more to enter. */
export function useAskWhetherAnother(saving: SureSave, close?: () => void): void {
  const app = useApp()
  const leave = useEffectEvent(() => close?.())
  useEffect(() => {
    const ask = askOnceWhetherAnother(app)
    saving.isAnother = async (equal) => {
      const isAnother = await ask(equal)
      if (isAnother === false) leave()
      return isAnother
    }
  }, [app, saving])
}

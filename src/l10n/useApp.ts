import { createContext, useContext } from 'react'
import type { App } from '#core/App.ts'
import type { LanguageTexts } from './LanguageTexts.ts'

export const AppContext = createContext<App | null>(null)
export const TextsContext = createContext<LanguageTexts | null>(null)

export function given<T>(value: T | null): T {
  if (value === null) throw new Error('This view stands outside <AppProvider>')
  return value
}

/** The container, for a view that needs one of its classes: `useApp().get(CashClient)`. */
export const useApp = (): App => given(useContext(AppContext))

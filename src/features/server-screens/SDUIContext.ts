import { createContext, type ReactNode, useContext } from 'react'
import type { DashboardProvider } from '#data/dashboard/DashboardProvider.ts'

/** What a page gives the nodes on it. */
interface ScreenContext {
  /** The period that is chosen, in the word of its chip. */
  readonly dateFilter?: string | undefined
  /** Its figures are those of that period. Missing where nobody leads it. */
  readonly dashboard?: DashboardProvider | undefined
  /** The chips that lead the page. */
  readonly strip?: ReactNode
  /** For the arrow in its bar; a tab has none. */
  readonly onBack?: (() => void) | undefined
  /** What was to be done here is done. */
  readonly close: () => void
}

export const SDUIContext = createContext<ScreenContext>({ close: () => {} })

export const useScreen = (): ScreenContext => useContext(SDUIContext)

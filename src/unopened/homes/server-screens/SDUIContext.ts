import { createContext, type ReactNode, useContext } from 'react'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'

/** What a page gives the nodes on it. */
interface ScreenContext {
  /** The period that is chosen, in the word of its chip. */
  readonly dateFilter?: string | undefined
  /** On which day: after midnight "yesterday" is another one. */
  readonly today?: IsoDay | undefined
  /** Its figures are those of that period. Missing where nobody leads it. */
  readonly dashboard?: DashboardProvider | undefined
  /** The chips that lead the page, for these periods. */
  readonly strip?: ((options: readonly string[] | undefined) => ReactNode) | undefined
  /** For the arrow in its bar; a tab has none. */
  readonly onBack?: (() => void) | undefined
  /** What was to be done here is done. */
  readonly close: () => void
}

export const SDUIContext = createContext<ScreenContext>({ close: () => {} })

export const useScreen = (): ScreenContext => useContext(SDUIContext)

import type { FunctionComponent } from 'react'
import type { App } from '#core/App.ts'
import { RegisterDaud } from '#data/stock/RegisterDaud.ts'
import { type RegisterInput, registerScreen } from '#features/register/screens.ts'
import { StockScanNaBhejaSuchi } from '#features/stock-scan/screens.ts'
import type { Door } from '#kit/stack/Door.ts'

/** Some pages of the register that are read in the background. */
export interface DaudJob {
  /** "beer" or "non_beer" */
  readonly vargh: string
  /** How many pages of the register were sent before them, also of the other set. */
  readonly dikhOffset: number
  readonly panne: number
  readonly bhejDiya: boolean
  /** Given up: nobody could read them. */
  readonly gira: boolean
}

/** The register that this phone has sent for one shop. */
export interface DaudHaalat {
  readonly jobs: readonly DaudJob[]
  readonly shuruAt: Date
}

/** Follows the pages of all shops until they are read. */
export interface RegisterRuns {
  readonly statusFor: (shopId: string) => Promise<DaudHaalat | undefined>
  /** Goes on with whatever is due. */
  readonly resumeAll: () => unknown
  /** Hears of every change, several times in a row. */
  readonly onChange: (listener: () => void) => () => void
}

/** What other work puts into the workspace Stock. What is missing shows no control. */
export interface StockSlots {
  /** Answers true when new pages were accepted. */
  readonly registerScreen?: Door<RegisterInput, true>
  readonly registerRuns?: new (app: App) => RegisterRuns
  /** Scans that wait on this phone. */
  readonly StockScanNaBhejaSuchi?: FunctionComponent<{ shopId: string; onChange: () => unknown }>
}

export const slots: StockSlots = { registerScreen, registerRuns: RegisterDaud, StockScanNaBhejaSuchi }

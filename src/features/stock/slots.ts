import type { FunctionComponent } from 'react'
import type { App } from '#core/App.ts'
import type { Door } from '#kit/stack/Door.ts'
import type { StockProps } from './screens.ts'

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

export interface RegisterInput {
  /** Whose register it is, whatever shop is selected elsewhere. */
  readonly shop: StockProps['shop']
  readonly photos?: readonly File[]
  /** Which pages they are. */
  readonly pages?: 'beer' | 'non_beer'
  /** Pages that nobody could read are sent anew, although others of the shop are under way. */
  readonly again?: boolean
}

/** What other work puts into the workspace Stock. What is missing shows no control. */
export interface StockSlots {
  /** Answers true when new pages were accepted. */
  readonly registerScreen?: Door<RegisterInput, true>
  readonly registerRuns?: new (app: App) => RegisterRuns
  /** Scans that wait on this phone. */
  readonly StockScanNaBhejaSuchi?: FunctionComponent<{ shopId: string; onChange: () => unknown }>
}

export const slots: StockSlots = {}

import type { IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import type { SaleKind } from '#data/sales/saleSizes.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { SetupState } from './SetupState.ts'

export interface EntryInput {
  /** The sheet to correct; a new one unless given. */
  readonly edited?: DailySalesRecord
  readonly kind?: SaleKind
  /** The name of a range of sizes, as "750ml (Full)". */
  readonly range?: string
  /** Yesterday unless given. */
  readonly day?: IsoDay
}

/** A day's sale, typed bottle by bottle. */
export const dailySalesEntryScreen = defineScreen<EntryInput, 'submitted'>(() => import(`./DailySalesEntryScreen.tsx`))

/** Where an entry begins: the day, the kind of goods, and whether they are typed or photographed. */
export const salesEntrySetupScreen = defineScreen(() => import(`./SalesEntrySetupScreen.tsx`))

export const salesCapacityScreen = defineScreen<{ state: SetupState; kind: SaleKind }, 'submitted'>(
  () => import(`./SalesCapacityScreen.tsx`),
)

import type { SalesWindowQuery } from '#data/sales/sales/dailySalesCalls.ts'
import type { V2SaleLine } from '#data/sales/sales/V2SaleLine.ts'
import type { KeptPeriod } from '#kit/sales-period/periodLabel.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface DrilldownInput extends KeptPeriod {
  readonly shopId: string
  readonly shopName: string
  readonly window: SalesWindowQuery
  /** Opens the group in which this day is kept. */
  readonly openDay?: (() => void) | undefined
}

/** What a shop has sold in some days: brands, their sizes, and each single line with its photographed page. */
export const salesDrilldown = defineScreen<DrilldownInput>(() => import(`./V2SalesDrilldown.tsx`))

export interface SourcesInput {
  readonly lines: readonly V2SaleLine[]
}

/** The sheets on which these lines stand, and their photographed pages. */
export const sourceSheet = defineScreen<SourcesInput>(() => import(`./SourceSheets.tsx`), {
  as: 'sheet',
  heights: [0.7],
})

import type { SaleKind } from '#classic/data/sales/sales/saleSizes.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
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

/**
 * Opens the one sale that all these records belong to, as long as it waits. true: it was corrected, and what is shown of
 * it is old.
 */
export async function editSubmittedSale(app: App, recordIds: readonly string[]): Promise<boolean> {
  const [id] = recordIds
  if (!id || recordIds.some((one) => one !== id)) return false
  const isSameSession = app.session.sameAsNow()
  const { data: edited, message } = await dailySale(app.get(ApiClient), id)
  if (!isSameSession()) return false
  if (edited?.status === 'pending') return (await open(dailySalesEntryScreen, { edited })) === 'submitted'
  const why = edited && `Only pending sales can be edited (this one is ${edited.status}).`
  SnackbarHelper.showError(why ?? (message || 'Failed to load sale for editing'))
  return false
}

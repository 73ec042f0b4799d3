import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import type { App } from '#core/App.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { olderSaleTexts } from '#data/sales/sale-entry/texts/index.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import type { SalePayment } from '#data/sales/sales/SalePayment.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { SetupState } from './SetupState.ts'
import { saleEntryTexts } from './texts/index.ts'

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

export interface PaymentInput {
  /** In rupees, as all that was paid. */
  readonly total: number
  /** As it was said before. Cash then takes the rest until somebody types it. */
  readonly before?: SalePayment
  /** What the button says. */
  readonly yes: string
  /** Sold, though nobody knows their price. */
  readonly free?: readonly string[]
  /** What leaves the till with it, in words. */
  readonly spent?: string | undefined
}

/** How the money of a typed sale came in. */
export const paymentSheet = defineScreen<PaymentInput, SalePayment>(() => import(`./PaymentSheet.tsx`), {
  as: 'sheet',
  look: 'bv',
  maxHeight: 1,
})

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
  const answer = await dailySale(app.get(ApiClient), id)
  const edited = answer.data
  if (!isSameSession()) return false
  if (edited?.status === 'pending') return (await open(dailySalesEntryScreen, { edited })) === 'submitted'
  const words = app.get(Bhasha)
  const status =
    edited?.status === 'rejected'
      ? words.of(saleEntryTexts).rejected
      : saleStatusLabel(words.of(kitTexts), edited?.status ?? '')
  const why = edited && words.of(saleEntryTexts).onlyPending(status.toLowerCase())
  SnackbarHelper.showError(why ?? failureText(words, answer, words.of(olderSaleTexts).saleDidNotOpen))
  return false
}

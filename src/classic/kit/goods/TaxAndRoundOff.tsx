/*
 * Shows the tax and the round-off of a purchase as rows, both taken from `taxAndRoundOff`. A row
 * without anything to say is left out, so there may be none at all.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { taxAndRoundOff } from '#data/stock/purchases/newPurchase.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { boughtTexts } from './texts/index.ts'

/** What stands between the lines of a bill and its total. `isWhole`: also a round-off of ₹0. */
export function TaxAndRoundOff({ purchase, isWhole }: { purchase: StockPurchase; isWhole?: boolean }) {
  const t = useTexts(boughtTexts)
  const { tax, roundOff } = taxAndRoundOff(purchase)
  // Only the plus is added here, also for 0; the minus comes from `formatRupees` below.
  const sign = roundOff >= 0 ? '+' : ''
  return (
    <>
      {tax !== undefined && <KeyValue label={t.tcs} value={formatRupees(tax)} />}
      {(isWhole || roundOff !== 0) && (
        <KeyValue label={t.roundOff} value={sign + formatRupees(roundOff, { minus: '-₹' })} />
      )}
    </>
  )
}

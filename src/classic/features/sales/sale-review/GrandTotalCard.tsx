/*
 * Adds up the rows of a sale for the card with its grand total: the amount, the bottles sold, and
 * the stock before and after. All figures are worked out anew from the rows on each render, so
 * they follow any change to them.
 */
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import { amountOf } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { stockOfRows } from '#data/sales/sale-entry/stockOfRows.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { GalleryIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { TotalCard } from '#kit/layout/TotalCard.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { saleReviewTexts } from './texts/index.ts'

/** What the card adds up of each row of a sale. */
interface CountedRow {
  readonly productId?: string
  /** In rupees, of one bottle. */
  readonly rate: number
  readonly quantity: number
  /**
   * Opening and closing stock are read by field name through `stockOfRows`, so renaming one means
   * changing the string there too.
   */
  readonly openingStock: number
  readonly closingStock: number
}

export interface GrandTotalProps {
  rows: readonly CountedRow[]
  /** Only where there are photos of the pages. */
  onVerify?: (() => unknown) | undefined
}

export default function GrandTotalCard({ rows, onVerify }: GrandTotalProps) {
  const t = useTexts(saleReviewTexts)
  // The `paise` option below is applied once, to the finished sum, and not here to the single
  // rows.
  const amount = sumRupees(rows.map(amountOf))
  return (
    <TotalCard
      label={t.grandTotal}
      amount={formatRupees(amount, { paise: 'cut', sign: '₹ ' })}
      tone="warn"
      testId="sale-grand-total"
    >
      <KeyValue label={t.opening} value={stockOfRows(rows, 'openingStock')} />
      <KeyValue label={t.sale} value={bottlesOf(rows)} tone="var(--green-deep)" />
      <KeyValue label={t.closing} value={stockOfRows(rows, 'closingStock')} />
      {onVerify && (
        <CustomButton
          label={t.compareWithPhoto}
          kind="outlined"
          accent="var(--indigo)"
          icon={<GalleryIcon />}
          onTap={onVerify}
        />
      )}
    </TotalCard>
  )
}

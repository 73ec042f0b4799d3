/*
 * Shows up to three red strips for a row: more sold than the stock allows, figures that don't add
 * up, and a product that another row has too. Each is worked out from the row and the current
 * count at every drawing, so it goes away once its cause does. The second can also be settled by
 * confirming it, and the third leads to the choice of another product.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { exceedsStockCap, stockCap } from '#data/sales/smart-sale/rowRules.ts'
import { quantityMismatch } from '#data/sales/smart-sale/saleChecks.ts'
import { OctagonIcon, SwapIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { changeBrand } from '../sheets/changeBrand.tsx'
import { saleResultTexts } from '../texts/index.ts'
import { aliasConflictRow } from './rowFigures.ts'

/**
 * Shared by the components of a row, which pass the state and an index rather than the row itself.
 * The index starts at 0; RowCard shows it plus one.
 */
export interface RowProps {
  readonly state: ResultState
  /** The row's place in the result. */
  readonly at: number
}

/** What keeps a row from being booked. The same on the first step and on the last. */
export const RowNotices = observer(function RowNotices({ state, at }: RowProps) {
  const t = useTexts(saleResultTexts)
  const row = state.rowOf(at)
  const quantity = state.edits.quantities.get(at) ?? 0
  // May be undefined, or no lower than the quantity, even when the check below fails; the general
  // wording is used then. A cap of 12 with 15 sold names both the 12 and the 3 too many.
  const cap = stockCap(row)
  // A row the user has confirmed is no longer checked, so the strip stays away.
  const figures = state.edits.verified.has(at) ? undefined : quantityMismatch(row, quantity)
  // The other row's number as text, taken from a warning; undefined when no warning carries one.
  const twin = aliasConflictRow(row)
  return (
    <>
      {exceedsStockCap(row, quantity) && (
        <Strip tone="bad" icon={<OctagonIcon />} testId={`row-${at}-cap`}>
          {cap === undefined || cap >= quantity ? t.notMoreThanStock : t.notMoreThan(cap, quantity - cap)}
        </Strip>
      )}
      {figures && (
        <Strip
          tone="bad"
          icon={<OctagonIcon />}
          action={t.confirm}
          testId={`row-${at}-verify`}
          onTap={() => state.edits.verify(at)}
        >
          {t.verifyQuantity(figures.open, row.receipt >= 1 ? row.receipt : 0, figures.close, quantity)}
        </Strip>
      )}
      {twin && (
        <Strip tone="bad" icon={<SwapIcon />} testId={`row-${at}-twin`} onTap={() => changeBrand(state, at)}>
          {t.sameProduct(twin)}
        </Strip>
      )}
    </>
  )
})

import type { OcrReviewRow } from '#classic/kit/register/reviewRows.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'

/** A row as the register's view shows it. */
export function registerRowOf(row: ReviewProduct): OcrReviewRow {
  const { key, item, name, shownSize: size, quantity, mel, officialName } = row
  return {
    ...{ id: key, name: name.trim() || item.brandName, quantity, mel, officialName },
    sizeText: size,
    // What the catalogue says of the bottle that was read isn't true of another one.
    sizeMl: row.hasOtherName ? sizeMl(size) : item.sizeMl,
    rate: row.hasOtherName ? row.mrp : item.masterMrp,
    dekho: row.needsReview || row.isDoubtful,
    blank: !name.trim() && !item.brandName.trim(),
  }
}

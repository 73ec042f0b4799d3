/*
 * Puts a saved draft of a sale into short words: what its user changed, its size and day, a line
 * with chips, and the names of its category and step. All of it only reads the draft, with texts
 * handed in or taken from `Bhasha`. Parts that have no value are left out before joining, so no
 * stray separators appear.
 */
import type { App } from '#core/App.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import type { SaleReview, SmartSaleDraft } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { savedResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { soldSoFar, totalOf } from '#data/sales/smart-sale/soldRows.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { smartSaleTexts } from './texts/index.ts'

type Texts = TextsOf<typeof smartSaleTexts>

/** "2 qty edits · 1 manual row"; empty when nothing was changed. */
export function editsText(t: Texts, { review, resultJson }: Pick<SmartSaleDraft, 'review' | 'resultJson'>): string {
  // Without a saved result the list is empty, and a kept quantity then has nothing to equal and
  // counts as an edit.
  const read = savedResult(resultJson)?.extractedItems ?? []
  // `Object(undefined)` is an empty object, so a missing snapshot or key simply has no entries.
  // Arrays work too, as their indexes become the keys: `[{}, {}]` has two entries.
  const entries = (key: string) => Object.entries(Object(review.snapshot?.[key]))
  // The review keeps the quantities of all rows.
  const quantities = entries('edited_quantities').filter(([row, quantity]) => quantity !== read[Number(row)]?.quantity)
  const kinds = [
    [quantities.length, t.quantityEdits],
    [entries('edited_mrp').length, t.mrpEdits],
    [entries('added_items').length, t.addedRows],
    [entries('picked_products').length, t.changedBrands],
    [entries('leakage').reduce((sum, [, bottles]) => sum + Number(bottles), 0), t.leakedBottles],
    [entries('confirmed_setup_rescue').length, t.confirmedRows],
  ] as const
  // A count of 0 becomes an empty array, which `flatMap` drops, so an unchanged draft ends as an
  // empty string.
  return kinds.flatMap(([count, tell]) => (count > 0 ? tell(count) : [])).join(' · ')
}

/** "750ML · 5 Mar" */
export const sizeAndDay = (app: App, { size, day }: Pick<SmartSaleDraft, 'size' | 'day'>): string =>
  [size, datesOf(app).date(day, 'd MMM')].filter(Boolean).join(' · ')

/** What a saved draft says of itself below the shop's name, and on its chips. */
export function draftWords(app: App, draft: SmartSaleDraft) {
  const { texts } = app.get(Bhasha)
  const t = texts.of(smartSaleTexts)
  const { items, beer } = texts.of(olderTexts)
  const { day, category, size, review, photoPaths } = draft
  // A draft without photos has no pages to wait for and counts as read even without a result. One
  // with 3 photos and no result tells its pages instead of its items, and gets no chip for the
  // step.
  const isRead = draft.resultJson !== undefined || photoPaths.length === 0
  const sold = soldSoFar({ ...draft, result: savedResult(draft.resultJson) })
  const amount = totalOf(sold)
  // An amount of 0 is left out of the line. The step is held between 0 and 2 before it picks a
  // chip, so 5 would give the last one and -1 the first.
  return {
    line: [
      datesOf(app).date(day, 'dd MMM'),
      isRead ? items(sold.length) : t.pages(photoPaths.length),
      ...(amount > 0 ? [formatWholeRupees(amount)] : []),
    ].join(' • '),
    chips: [
      category === 'beer' ? beer : t.liquor,
      size,
      isRead ? [t.stepItems, t.stepPayment, t.stepReview][Math.min(Math.max(review.step, 0), 2)] : undefined,
    ].filter((chip) => chip !== undefined),
  }
}

export function categoryName(app: App, category: SmartSaleDraft['category']): string {
  const { texts } = app.get(Bhasha)
  return category === 'beer' ? texts.of(olderTexts).beer : texts.of(smartSaleTexts).notBeer
}

/**
 * Any step other than 1 or 2 is named as the items review.
 */
export function stepName(t: Texts, { step }: SaleReview): string {
  if (step === 1) return t.stepPayment
  return step === 2 ? t.finalReview : t.itemsReview
}

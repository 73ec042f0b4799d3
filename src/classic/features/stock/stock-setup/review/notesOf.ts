import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { stockSetupTexts } from '../texts/index.ts'

/** What is odd about a row: the server's own notes, and other lines of the same product. */
export function notesOf(t: TextsOf<typeof stockSetupTexts>, { item, otherLines }: ReviewProduct): string[] {
  const { warnings, votingDisagreement, swapCandidateRow: swapped, suggestedSale } = item
  return [
    ...warnings.map((warning) => warning.trim()),
    votingDisagreement ? t.disagreement : '',
    swapped > 0 ? t.maybeSwapped(swapped) : '',
    suggestedSale > 0 ? t.saleShouldBe(suggestedSale) : '',
    ...otherLines.map(({ item, quantity = 0 }) => t.alsoOn(item.pageNumber, item.rowNumber, quantity)),
  ].filter(Boolean)
}

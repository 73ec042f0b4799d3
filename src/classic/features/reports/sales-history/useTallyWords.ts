/*
 * Gathers from three text areas the words for a list of what sold most, and binds the kind texts
 * so that nameOf needs just a category.
 */
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'

/** For what was sold most. */
export function useTallyWords() {
  const { other } = useTexts(olderTexts)
  const { noSize } = useTexts(reportTexts)
  const kinds = useTexts(goodsKindTexts)
  return { other, noSize, nameOf: (category: string) => goodsKindName(kinds, category) }
}

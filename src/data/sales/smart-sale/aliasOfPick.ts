import type { LearnedAlias } from '#data/stock/brands/BrandAliasService.ts'
import { isUnread } from '#data/stock/stock/bottleKey.ts'
import { type SmartSaleExtractedItem, UNREAD } from './readExtractedRow.ts'

type DoubtfulRow = Pick<
  SmartSaleExtractedItem,
  'ocrText' | 'originalAiBrand' | 'brandName' | 'productId' | 'originalProductId'
>

/** The next page that says the same is read as the picked product. */
export function aliasOfPick(row: DoubtfulRow, pickedId: string, shopId: string): LearnedAlias {
  const { ocrText, originalAiBrand, brandName, productId, originalProductId } = row
  // An empty one says that there was none: the row's present product then isn't it either.
  const before = originalProductId ?? productId
  return {
    text: ocrText ?? originalAiBrand ?? brandName,
    productId: pickedId,
    originalProductId: before && before !== pickedId ? before : undefined,
    shopId,
  }
}

/** What nobody could read is no name for a product: each such row would be read as it from then on. */
const isName = (text: string): boolean => text !== UNREAD && !isUnread(text)

export const isLearnable = ({ text }: LearnedAlias): boolean => isName(text)

/** What the page says for the picked product; '' when that is its own name, or nothing could be read. */
export function labelToLearn({ ocrText, originalAiBrand, brandName }: DoubtfulRow, pickedName: string): string {
  const label = (ocrText ?? originalAiBrand ?? brandName).trim()
  return isName(label) && label.toLowerCase() !== pickedName.trim().toLowerCase() ? label : ''
}

const NEAR = 0.05

export const isClosestRate = (rate: number, price: number): boolean =>
  rate > 0 && price > 0 && Math.abs(price - rate) / rate <= NEAR

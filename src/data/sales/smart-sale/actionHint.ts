/** The names of texts. */
type ActionHint = 'pickBrand' | 'verifyQuantity' | 'quantityDiffers'

const BY_SOURCE = new Map<string, ActionHint>([
  ['addon-unresolved', 'pickBrand'],
  ['triple_disagreement', 'verifyQuantity'],
  ['opus-retry-trusted', 'verifyQuantity'],
  ['ai-sale-math-disagree', 'quantityDiffers'],
  ['ai-sale-total-disagree', 'quantityDiffers'],
])

const BY_WARNING: readonly (readonly [start: string, hint: ActionHint])[] = [
  ['brand_unresolved:', 'pickBrand'],
  ['triple_disagreement:', 'verifyQuantity'],
  ['math_disagree:', 'quantityDiffers'],
  ['opus_overrode_sonnet:', 'verifyQuantity'],
]

interface ReadRow {
  /** How the server has read the row. */
  readonly source?: string | undefined
  readonly warnings: readonly string[]
}

/** What to do about a row that the reading has left in doubt; undefined when nothing. */
export function actionHint({ source = '', warnings }: ReadRow): ActionHint | undefined {
  if (BY_SOURCE.has(source)) return BY_SOURCE.get(source)
  for (const warning of warnings) {
    const found = BY_WARNING.find(([start]) => warning.startsWith(start))
    if (found) return found[1]
  }
  return undefined
}

import type { OCRExtractedItem } from '#data/sales/sale-entry/ocr/OcrSession.ts'

type ItemTone = 'green' | 'blue' | 'amber' | 'red'

/** Of the match alone, whatever became of the line. */
export function confidenceTone(percent: number): ItemTone {
  if (percent >= 95) return 'green'
  return percent >= 75 ? 'blue' : percent >= 50 ? 'amber' : 'red'
}

export function statusTone({ isConfirmed, isRejected, matchedProductId, matchConfidence }: OCRExtractedItem): ItemTone {
  if (isConfirmed) return 'green'
  if (isRejected) return 'red'
  if (matchedProductId === undefined || matchConfidence < 75) return 'amber'
  return matchConfidence >= 95 ? 'green' : 'blue'
}

const METHODS = new Map([
  ['exact', 'exactMatch'],
  ['fuzzy', 'fuzzyMatch'],
  ['alias', 'aliasMatch'],
  ['pattern', 'patternMatch'],
] as const)

/** The name of the text that says how the product was found. */
export const matchLine = ({ matchedProductId, matchMethod = '' }: OCRExtractedItem) =>
  matchedProductId === undefined ? 'noMatch' : (METHODS.get(matchMethod as 'exact') ?? 'matched')

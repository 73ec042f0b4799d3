import type { OCRExtractedItem } from '#classic/data/sales/sales/ocr/OcrSession.ts'

export type ItemTone = 'green' | 'blue' | 'amber' | 'red'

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
  ['exact', 'Exact match'],
  ['fuzzy', 'Fuzzy match'],
  ['alias', 'Matched by alias'],
  ['pattern', 'Pattern match'],
])

export const matchLine = ({ matchedProductId, matchMethod = '' }: OCRExtractedItem): string =>
  matchedProductId === undefined ? 'No match found' : (METHODS.get(matchMethod) ?? 'Matched')

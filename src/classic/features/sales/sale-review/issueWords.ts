import type { AIIssue } from '#classic/data/sales/sales/AIValidationResult.ts'
import type { ReviewTone } from './tones.tsx'

/** Hinglish is Hindi in Latin letters. */
export type AILanguage = 'english' | 'hinglish'

export const popupWords = {
  english: {
    match: 'Match',
    foundIssues: 'AI found these issues:',
    allCorrect: 'All Correct!',
    matchesReceipt: 'Matches with receipt',
    youEntered: 'You Entered',
    receiptShows: 'Receipt Shows',
  },
  hinglish: {
    match: 'Match',
    foundIssues: 'AI ne ye galtiyan paayi:',
    allCorrect: 'Sab Sahi Hai!',
    matchesReceipt: 'Receipt se match ho gaya',
    youEntered: 'Tune Likha',
    receiptShows: 'Receipt Pe',
  },
} as const

interface Verdict extends Readonly<Record<AILanguage, string>> {
  readonly tone: ReviewTone
}

const VERDICTS = new Map<string, Verdict>([
  ['critical', { english: 'INCORRECT', hinglish: 'GALAT', tone: 'bad' }],
  ['warning', { english: 'NEEDS CHECK', hinglish: 'CHECK KARO', tone: 'warn' }],
  ['matched', { english: 'CORRECT', hinglish: 'SAHI', tone: 'good' }],
])

export const verdictOf = (status: string): Verdict =>
  VERDICTS.get(status) ?? { english: 'UNKNOWN', hinglish: 'UNKNOWN', tone: 'plain' }

const LABELS: readonly (readonly [part: string, english: string, hinglish: string])[] = [
  ['quantity', 'WRONG QUANTITY', 'QUANTITY GALAT'],
  ['price', 'WRONG PRICE', 'PRICE GALAT'],
  ['missing', 'NOT FOUND', 'NAHI MILA'],
  ['extra', 'EXTRA ITEM', 'EXTRA HAI'],
]

/** Counts and prices have sentences of their own; for all else the server's stand. */
export function issueWords(issue: AIIssue, language: AILanguage) {
  const isEnglish = language === 'english'
  const kind = LABELS.find(([part]) => issue.type.toLowerCase().includes(part))
  const label = (isEnglish ? kind?.[1] : kind?.[2]) ?? issue.type.toUpperCase()
  const { enteredValue: entered, ocrValue: read } = issue
  if (kind?.[0] === 'quantity') {
    return isEnglish
      ? {
          label,
          message: `Quantity mismatch - you entered ${entered} but receipt shows ${read}`,
          hint: 'Check receipt and enter correct quantity',
        }
      : {
          label,
          message: `Quantity match nahi ho rahi - tune ${entered} likha lekin receipt pe ${read} hai`,
          hint: 'Receipt dekh ke sahi quantity enter karo',
        }
  }
  if (kind?.[0] === 'price') {
    return isEnglish
      ? {
          label,
          message: 'Price mismatch - verify if the correct rate is applied',
          hint: 'Verify from price list or receipt',
        }
      : {
          label,
          message: 'Price galat hai - check karo ki sahi rate laga hai ya nahi',
          hint: 'Price list ya receipt se verify karo',
        }
  }
  const unnamed = isEnglish ? 'There is an issue with this item' : 'Kuch galat hai is item mein'
  return { label, message: issue.message || unnamed, hint: issue.suggestion }
}

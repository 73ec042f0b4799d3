import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  match: 'Match',
  foundIssues: 'AI ne ye galtiyan paayi:',
  allCorrect: 'Sab Sahi Hai!',
  matchesReceipt: 'Receipt se match ho gaya',
  youEntered: 'Tune Likha',
  receiptShows: 'Receipt Pe',
  critical: 'GALAT',
  warning: 'CHECK KARO',
  matched: 'SAHI',
  unknown: 'UNKNOWN',
  wrongQuantity: 'QUANTITY GALAT',
  wrongPrice: 'PRICE GALAT',
  notFound: 'NAHI MILA',
  extraItem: 'EXTRA HAI',
  quantityDiffers: (entered, read) =>
    `Quantity match nahi ho rahi - tune ${entered} likha lekin receipt pe ${read} hai`,
  quantityHint: 'Receipt dekh ke sahi quantity enter karo',
  priceDiffers: 'Price galat hai - check karo ki sahi rate laga hai ya nahi',
  priceHint: 'Price list ya receipt se verify karo',
  someIssue: 'Kuch galat hai is item mein',
} satisfies SameAs<typeof en>

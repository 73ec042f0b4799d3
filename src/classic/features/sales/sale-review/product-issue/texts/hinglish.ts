/*
 * The same texts in Hindi written with Latin letters, held to the type of the English ones by
 * `satisfies`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  match: 'mel',
  foundIssues: 'AI ko yeh galtiyan mileen:',
  allCorrect: 'Sab Sahi Hai!',
  matchesReceipt: 'Parche se mel baith gaya',
  youEntered: 'Aapne likha',
  receiptShows: 'Parche par',
  critical: 'GALAT',
  warning: 'DEKH LEIN',
  matched: 'SAHI',
  unknown: 'PATA NAHI',
  wrongQuantity: 'SANKHYA GALAT',
  wrongPrice: 'DAAM GALAT',
  notFound: 'MEL NAHI BAITHA',
  extraItem: 'PARCHE PAR NAHI',
  // Both values go in as they come, without formatting. The first belongs after "aapne" (you), the
  // second after "parche par" (on the receipt).
  quantityDiffers: (entered, read) => `Sankhya mel nahi khaati - aapne ${entered} likha, par parche par ${read} hai`,
  quantityHint: 'Parcha dekhkar sahi sankhya likhein',
  priceDiffers: 'Daam mein fark hai - dekh lein ki sahi rate laga hai ya nahi',
  priceHint: 'Rate list ya parche se mila lein',
  someIssue: 'Yahan kuchh galat likha hai',
} satisfies SameAs<typeof en>

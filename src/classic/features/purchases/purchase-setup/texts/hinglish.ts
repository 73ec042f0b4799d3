/*
 * Gives the same words in Hindi written with Latin letters; `satisfies` checks them against the
 * English ones and lets `date` and `n` go without types of their own.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'Kharid darj karein',
  byHand: 'Khud likhein',
  fromPhotos: 'Photo se',
  stockHere: 'Is dukaan mein abhi itna maal hai. Jo aaya hai, use darj karne ke liye dabaayein.',
  purchaseDate: (date) => `Kharid ki taareekh: ${date}`,
  purchaseCount: (n) => `${n} kharid`,
  photosRequired: 'Pehle photo chahiye',
  // The count stands after a colon, so the sentence reads the same for 1 as for 5.
  beerNeedsPhotos: (n) =>
    `Beer ka jo maal bina photo ke hai: ${n}. Bill padhwaane se pehle photo jodein, taaki har botal sahi maal se mile.`,
  othersNeedPhotos: (n) =>
    `Jo maal bina photo ke hai: ${n}. Bill padhwaane se pehle photo jodein, taaki har botal sahi maal se mile.`,
  goesWithoutPhotos: (byHand) => `«${byHand}» mein inke bina bhi darj hota hai.`,
  addPhotos: 'Photo jodein',
} satisfies SameAs<typeof en>

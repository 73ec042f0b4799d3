/*
 * Words the same notes in Hindi; `satisfies` checks them against the English table and gives the
 * parameters their types, so none are written here.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notWhole: (what) => `पूरा नहीं आया: ${what}`,
  shortBottles: (bottles) => `${bottles} कम`,
  brokenBottles: (bottles) => `${bottles} टूटी`,
  costDiffers: (bill, last) => `बिल में दाम ${bill}, पिछली बार ${last}`,
  wasUnsure: 'AI को पक्का नहीं था: एक बार देख लें',
  wasAmbiguous: 'इस नाम के एक से ज़्यादा माल हैं: एक बार देख लें',
  mapped: (brand, product) => `आपने चुना: "${brand}" → ${product}`,
} satisfies SameAs<typeof en>

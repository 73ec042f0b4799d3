/*
 * Gives the Hindi words for the start of a purchase entry; `satisfies` checks them against the
 * English ones and gives the untyped parameters their types.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'ख़रीद दर्ज करें',
  byHand: 'ख़ुद लिखें',
  fromPhotos: 'फ़ोटो से',
  stockHere: 'इस दुकान में अभी इतना माल है। जो आया है, उसे दर्ज करने के लिए दबाएँ।',
  purchaseDate: (date) => `ख़रीद की तारीख़: ${date}`,
  // Needs no plural: 1 gives «1 ख़रीद» and 3 gives «3 ख़रीद».
  purchaseCount: (n) => `${n} ख़रीद`,
  photosRequired: 'पहले फ़ोटो चाहिए',
  beerNeedsPhotos: (n) => `बीयर का जो माल बिना फ़ोटो के है: ${n}। बिल पढ़वाने से पहले फ़ोटो जोड़ें, ताकि हर बोतल सही माल से मिले।`,
  othersNeedPhotos: (n) => `जो माल बिना फ़ोटो के है: ${n}। बिल पढ़वाने से पहले फ़ोटो जोड़ें, ताकि हर बोतल सही माल से मिले।`,
  goesWithoutPhotos: (byHand) => `«${byHand}» में इनके बिना भी दर्ज होता है।`,
  addPhotos: 'फ़ोटो जोड़ें',
} satisfies SameAs<typeof en>

/*
 * Hindi texts for choosing a photo; `SameAs` has the compiler compare them with the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  whichPhoto: 'इन रकमों की फ़ोटो कौन-सी है? उसे दबाएँ।',
  olderPhotos: 'पुरानी फ़ोटो',
  noPhotos: 'यहाँ आपकी कोई फ़ोटो नहीं है। दुकान के बिक्री वाले ग्रुप में फ़ोटो भेजें और वहीं से दिन बंद करें।',
} satisfies SameAs<typeof en>

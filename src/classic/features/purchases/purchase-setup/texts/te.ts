/*
 * Gives the Telugu words for the start of a purchase entry, checked by `satisfies` against the
 * shape of the English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  title: 'కొనుగోలు నమోదు',
  byHand: 'మీరే రాయండి',
  fromPhotos: 'ఫోటోల నుంచి',
  stockHere: 'ఈ దుకాణంలో ఇప్పుడు ఉన్న సరుకు. వచ్చింది నమోదు చేయడానికి నొక్కండి.',
  purchaseDate: (date) => `కొనుగోలు తేదీ: ${date}`,
  // The noun itself changes with the number, so one purchase has a wording of its own.
  purchaseCount: (n) => plural(n, `${n} కొనుగోళ్లు`, '1 కొనుగోలు'),
  photosRequired: 'మొదట ఫోటోలు కావాలి',
  // With the count after a colon, no word has to agree with it, and plural isn't needed.
  beerNeedsPhotos: (n) =>
    `ఫోటో లేని బీర్ సరుకులు: ${n}. బిల్లు చదివించే ముందు వీటి ఫోటోలు చేర్చండి, అప్పుడు బిల్లులోని ప్రతి వరుసకు సరైన సరుకు దొరుకుతుంది.`,
  othersNeedPhotos: (n) =>
    `ఫోటో లేని సరుకులు: ${n}. బిల్లు చదివించే ముందు వీటి ఫోటోలు చేర్చండి, అప్పుడు బిల్లులోని ప్రతి వరుసకు సరైన సరుకు దొరుకుతుంది.`,
  goesWithoutPhotos: (byHand) => `«${byHand}» ఎంచుకుంటే ఇవి అవసరం లేదు.`,
  addPhotos: 'ఫోటోలు చేర్చండి',
} satisfies SameAs<typeof en>

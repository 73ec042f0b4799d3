/*
 * Telugu texts for the photo screens, held to the type of the English ones by the `satisfies` at
 * the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * `camera` and `gallery` serve twice: as the two choices when asking where a photo comes from, and
 * as the yes button under `takePhoto` or `chooseSaved`. A new wording must work in both places.
 */
export default {
  selectSource: 'ఫోటో ఎక్కడి నుండి?',
  camera: 'కెమెరా',
  gallery: 'గ్యాలరీ',
  takePhoto: 'ఫోటో తీయండి',
  retakePhoto: 'ఫోటో మళ్ళీ తీయండి',
  discard: 'తొలగించండి',
  chooseSaved: 'సేవ్ చేసిన ఫోటో ఎంచుకోండి',
  openCameraApp: 'ఫోన్ కెమెరా యాప్ తెరవండి',
  cameraDenied: 'Brevantoకు కెమెరా అనుమతి లేదు. బ్రౌజర్\u200cలో ఈ సైట్ సెట్టింగ్\u200cలలో అనుమతించండి, లేదా ఫోటో ఎంచుకోండి.',
  cameraMissing: 'కెమెరా తెరుచుకోలేదు. ఫోటో ఎంచుకోండి.',
  photoNotTaken: 'ఫోటో రాలేదు. మళ్ళీ తీయండి.',
  notRead: 'ఈ ఫోటో తెరుచుకోవడం లేదు. JPG, PNG లేదా WebP ఫోటో ఎంచుకోండి.',
  noRoom: 'ఈ ఫోటోకు ఫోన్\u200cలో చోటు లేదు. కొంత చోటు ఖాళీ చేసి మళ్ళీ ప్రయత్నించండి.',
  cropImage: 'ఫోటో కత్తిరించండి',
  turn: 'తిప్పండి',
  free: 'మీ ఇష్టం',
  photoNotLoaded: 'ఫోటో లోడ్ కాలేదు',
  photoBroken: 'ఈ ఫోటో చూపలేకపోతున్నాం',
  fileNotLoaded: 'ఫైల్ లోడ్ కాలేదు',
  share: 'షేర్ చేయండి',
  // A function, since the numbers are known only when a photo is shown: 3 and 7 give 3 / 7.
  imageOf: (at: number, count: number) => `ఫోటో ${at} / ${count}`,
  swipeHint: 'మరిన్ని చూడటానికి స్వైప్ చేయండి • జూమ్\u200cకు రెండు వేళ్లు',
  cropDocument: 'కాగితం అంచులు ఎంచుకోండి',
} satisfies SameAs<typeof en>

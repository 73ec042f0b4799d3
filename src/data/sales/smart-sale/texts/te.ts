/*
 * Telugu wording for how the reading of a sale goes and why a row needs a look, plain strings but
 * for one that takes a number.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  pickBrand: 'బ్రాండ్ ఎంచుకోడానికి నొక్కండి',
  verifyQuantity: 'ఎన్ని అమ్మారో సరిచూడండి',
  quantityDiffers: 'అమ్మకం ఓపెనింగ్−క్లోజింగ్\u200cకు సమానం కాదు',
  oversold: 'స్టాక్ లేదు / స్టాక్ కంటే ఎక్కువ అమ్మకం',
  unmatched: 'బ్రాండ్ జాబితాలో దొరకలేదు',
  unmatchedFixed: 'బ్రాండ్ జాబితాలో దొరకలేదు (దానంతట అదే సరైంది)',
  unreadable: 'స్పష్టంగా చదవలేకపోయాం',
  disagreement: 'AI కి ఖచ్చితంగా తెలియదు — చూడండి',
  purchaseMissing: 'కొనుగోలు ఇంకా నమోదు కాలేదు',
  doubtfulMatch: 'సరుకును సరిగ్గా గుర్తించామో లేదో ఖచ్చితంగా తెలియదు',
  needsReview: 'చూడండి',
  unread: '(చదవలేకపోయాం — ఎంచుకోడానికి నొక్కండి)',
  starting: 'మొదలవుతోంది...',
  preparing: 'ఫోటోలు సిద్ధమవుతున్నాయి...',
  uploading: 'ఫోటోలు పంపుతున్నాం...',
  reading: 'AI చదువుతోంది...',
  complete: 'అయింది!',
  queued: 'కాసేపట్లో చదువుతాం',
  retrying: (attempt) => `నెట్\u200cవర్క్ ఆగింది — మళ్ళీ ప్రయత్నిస్తోంది (${attempt})...`,
  unnamed: '(పేరు లేని వరుస)',
} satisfies SameAs<typeof en>

/*
 * Telugu words of the stock tab, held against the English keys by the type checker; nothing is
 * compared at run time.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  items: 'సరుకులు',
  openingUnderReview: 'మా బృందం ఓపెనింగ్ స్టాక్ తనిఖీ చేస్తోంది — నమోదు కాగానే ఇక్కడ కనిపిస్తుంది',
  firstDelivery: 'కొత్త దుకాణమా? వచ్చిన సరుకు రాయండి',
  stateUnknown: 'స్థితి తెలియదు · మళ్ళీ చూడండి',
  stockDidNotLoad: 'స్టాక్ లోడ్ కాలేదు — మళ్ళీ చూడటానికి కిందకు లాగండి',
  reloadMrps: 'MRP మళ్ళీ లోడ్ చేయండి',
  see: 'చూడండి',
} satisfies SameAs<typeof en>

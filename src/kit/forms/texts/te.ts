import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'ఇది సేవ్ అయిందో లేదో ఇంకా తెలియదు.',
  lostEarlier: 'మీ గత ఎంట్రీ ఈ ఫోన్\u200cలో తెరుచుకోవడం లేదు. అది సేవ్ అయి ఉండవచ్చు.',
  lookFirst: 'మళ్ళీ రాసే ముందు జాబితాలో చూడండి.',
  checkAgain: 'మళ్ళీ తనిఖీ చేయండి',
  notSaved: 'సేవ్ కాలేదు. మళ్ళీ ప్రయత్నించండి.',
  notSavedNoNetwork: 'సేవ్ కాలేదు. నెట్\u200cవర్క్ చూసి మళ్ళీ ప్రయత్నించండి.',
  sentElsewhere: 'సేవ్ కాలేదు. ఈ ఫోన్\u200cలో ఈ ఫారం నుండి ఒక ఎంట్రీని ఇప్పటికే పంపారు. ఫారం మూసి, మళ్ళీ తెరిచి తనిఖీ చేయండి.',
} satisfies SameAs<typeof en>

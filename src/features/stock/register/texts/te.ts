/*
 * Holds the Telugu register texts. They must fit the type of the English ones, and setMissing
 * places the label first, as the word order here wants it.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addBoth: 'ఈరోజు రిజిస్టర్ ఫోటోలు చేర్చండి: బీర్ పేజీలు, మిగతా పేజీలు.',
  addPages: 'పేజీల ఫోటోలు చేర్చండి.',
  whichPages: 'ఫోటోలో ఏ పేజీలు ఉన్నాయి? ఒకదాన్ని నొక్కండి.',
  setMissing: (set) => `«${set}» పేజీలు ఇంకా కావాలి. అవి ఉంటేనే రిజిస్టర్ పంపగలరు.`,
  alreadySent: 'ఇప్పటికే పంపినవి',
  pagesNotSent: 'కొన్ని పేజీలు వెళ్లలేదు. ఇంటర్నెట్ చూసి మళ్ళీ పంపండి. ఏదీ రెండుసార్లు వెళ్లదు.',
  notPicked: 'ఫోటో తెరుచుకోలేదు. మళ్ళీ ఎంచుకోండి.',
} satisfies SameAs<typeof en>

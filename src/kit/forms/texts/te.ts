import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'ఇది నమోదైందో లేదో ఇంకా తెలియదు.',
  lostEarlier: 'మీ గత ఎంట్రీ నమోదై ఉండవచ్చు.',
  comesBack: 'ఫారం మళ్ళీ తెరిచి చూడండి.',
  lookFirst: 'మళ్ళీ రాసే ముందు జాబితాలో చూడండి.',
  checkAgain: 'మళ్ళీ తనిఖీ చేయండి',
  notThereYet: 'ఇది ఇంకా నమోదు కాలేదు. తర్వాత చేరవచ్చు: మళ్ళీ పంపినా ఒక్కసారే లెక్కలోకి వస్తుంది.',
  correctIt: 'సరిచేయండి',
  throwAway: 'తీసేయండి',
  // What is to be compared follows the question, after a space, and isn't changed.
  isItThere: (toCompare) => `ఇది ఇప్పటికే నమోదైందా? ${toCompare}`,
  yesItIs: 'అవును, నమోదైంది',
  cameAsFirst: 'మీరు సరిచేయకముందే ఇది చేరింది. ఇక్కడ రాసి ఉన్నట్టే నమోదైంది.',
  throwAwayAsk: 'ఈ ఎంట్రీని తీసేయాలా?',
  mayStillArrive: 'దీన్ని ఇప్పటికే పంపారు. తర్వాత చేరి నమోదు కావచ్చు.',
  sendAgainAsk: 'మళ్ళీ పంపాలా?',
  wouldBeTwice: 'ఇది ఇప్పటికే నమోదై ఉంటే రెండుసార్లు నమోదవుతుంది.',
  notSaved: 'నమోదు కాలేదు. మళ్ళీ ప్రయత్నించండి.',
  notSavedNoNetwork: 'నమోదు కాలేదు. నెట్\u200cవర్క్ చూసి మళ్ళీ ప్రయత్నించండి.',
  sentElsewhere: 'నమోదు కాలేదు. ఈ ఫోన్\u200cలో ఈ ఫారం నుండి ఒక ఎంట్రీని ఇప్పటికే పంపారు. ఫారం మూసి, మళ్ళీ తెరిచి చూడండి.',
} satisfies SameAs<typeof en>

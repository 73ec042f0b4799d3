/*
 * Gives the save forms their Hindi words, as plain strings and one function. `satisfies` checks
 * them against the English texts and still keeps the object's own type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * Some texts are joined with a space: notKnownYet with comesBack or lookFirst, lostEarlier with
 * lookFirst. Each has to remain a whole sentence.
 */
export default {
  notKnownYet: 'अभी पता नहीं कि यह सेव हुआ या नहीं।',
  lostEarlier: 'हो सकता है आपकी पिछली एंट्री सेव हो चुकी हो।',
  comesBack: 'फ़ॉर्म फिर खोलकर जाँचें।',
  lookFirst: 'दोबारा डालने से पहले सूची में देख लें।',
  checkAgain: 'दोबारा जाँचें',
  notThereYet: 'यह अभी दर्ज नहीं है। हो सकता है बाद में पहुँचे: दोबारा भेजने पर भी एक ही बार गिना जाएगा।',
  correctIt: 'ठीक करें',
  throwAway: 'हटा दें',
  // `toCompare` is put in untranslated: 'Old Fort: 200 (201)' stands after the question just so.
  isItThere: (toCompare) => `क्या यह पहले से दर्ज है? ${toCompare}`,
  yesItIs: 'हाँ, दर्ज है',
  cameAsFirst: 'आपके ठीक करने से पहले ही यह पहुँच चुका था। जैसा यहाँ लिखा है, वैसा ही सेव है।',
  throwAwayAsk: 'यह एंट्री हटा दें?',
  mayStillArrive: 'यह भेजी जा चुकी है। हो सकता है बाद में पहुँचे और सेव हो जाए।',
  sendAgainAsk: 'दोबारा भेजें?',
  wouldBeTwice: 'अगर यह पहले से दर्ज है, तो दो बार हो जाएगी।',
  notSaved: 'सेव नहीं हुआ। फिर कोशिश करें।',
  notSavedNoNetwork: 'सेव नहीं हुआ। नेटवर्क देखकर फिर कोशिश करें।',
  sentElsewhere: 'सेव नहीं हुआ। इस फ़ोन पर इस फ़ॉर्म से एक एंट्री पहले ही भेजी जा चुकी है। फ़ॉर्म बंद करके फिर खोलें और जाँचें।',
  takenOut: 'जो पहले से लिखा था, वह यहाँ से हटा दिया है। बाक़ी देख लें और भेजें।',
  lastWasThere: 'आपकी पिछली एंट्री नहीं लिखी गई, क्योंकि वह पहले से लिखी थी।',
  writeAfterAll: 'फिर भी लिखें',
} satisfies SameAs<typeof en>

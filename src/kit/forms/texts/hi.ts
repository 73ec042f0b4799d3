import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notKnownYet: 'अभी पता नहीं कि यह सेव हुआ या नहीं।',
  lostEarlier: 'हो सकता है आपकी पिछली एंट्री सेव हो चुकी हो।',
  comesBack: 'फ़ॉर्म फिर खोलकर जाँचें।',
  lookFirst: 'दोबारा डालने से पहले सूची में देख लें।',
  checkAgain: 'दोबारा जाँचें',
  notSaved: 'सेव नहीं हुआ। फिर कोशिश करें।',
  notSavedNoNetwork: 'सेव नहीं हुआ। नेटवर्क देखकर फिर कोशिश करें।',
  sentElsewhere: 'सेव नहीं हुआ। इस फ़ोन पर इस फ़ॉर्म से एक एंट्री पहले ही भेजी जा चुकी है। फ़ॉर्म बंद करके फिर खोलें और जाँचें।',
} satisfies SameAs<typeof en>

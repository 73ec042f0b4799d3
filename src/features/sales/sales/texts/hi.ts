/*
 * Holds the Hindi words, in Devanagari, for a shop's sale sheets and its opening stock card.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

/**
 * The label openApproval shares a word with the text that inAnyMessage looks for, but that test
 * reads the message's body, so rewording the label doesn't change which messages get the button.
 */
export default {
  sheetNotFound: 'यह बिक्री का पर्चा अब नहीं है, या किसी और दुकान का है।',
  sheetNeedsNetwork: 'यह बिक्री का पर्चा अभी फ़ोन में नहीं है। इंटरनेट से जुड़कर फिर कोशिश करें।',
  sheetsDidNotLoad: 'पर्चे नहीं खुले।',
  openApproval: 'मंज़ूरी का पेज खोलें',
  openingStockHeading: 'BREVANTO · शुरुआती स्टॉक',
  firstStep: 'पहला काम',
  whatKindOfShop: 'पहले शुरुआती स्टॉक दर्ज करते हैं। दुकान कैसी है?',
  alreadyRunning: 'पहले से चल रही है',
  startingFresh: 'नई शुरुआत',
  sendTodaysRegister: 'आज के रजिस्टर के पन्ने भेजिए। हमारी टीम जाँचकर स्टॉक दर्ज करेगी।',
  sendFirstBill: 'पहला बिल और गेट पास भेजिए। आप जाँचकर स्टॉक में जोड़ेंगे।',
  willShowHere: 'स्टॉक दर्ज होते ही यहाँ दिखेगा।',
  underReview: 'जाँच में',
  parkhiIsChecking: 'हमारी टीम जाँच रही है',
  firstStepDone: 'पहला काम हो गया',
  sheetsFromTonight: 'आज रात से बिक्री का पर्चा भेज सकते हैं',
} satisfies SameAs<typeof en>

/*
 * Holds the Hindi wording for taking a sale back: plain strings, plus small functions for the
 * messages that carry a reason, a number of seconds or a time. The object is checked against the
 * type of the English texts while compiling, and both imports are type-only, so neither module is
 * loaded at run time on this file's account.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  revertSale: 'बिक्री वापस लें',
  revertWarning: 'बोतलें फिर से स्टॉक में जुड़ जाएँगी। इसके लिए OTP लगेगा।',
  recordDetails: 'पर्चे की जानकारी',
  reasonForRevert: 'वापस लेने की वजह *',
  revertReasonNeeded: 'वापस लेने की वजह लिखें',
  requestOtp: 'OTP मँगाएँ',
  unknownError: 'वजह पता नहीं',
  // The reason is put in as it comes, so it has to be readable text already.
  otpNotSent: (why) => `❌ OTP नहीं गया: ${why}`,
  notReverted: (why) => `❌ बिक्री वापस नहीं हुई: ${why}`,
  saleReverted: '✅ बिक्री वापस ली गई। बोतलें फिर स्टॉक में जुड़ गईं।',
  verifyAndRevert: 'जाँचकर वापस लें',
  otpExpired: 'OTP का समय निकल गया। नया OTP मँगाएँ।',
  verifyIdentity: 'पक्का करें कि यह आप ही हैं',
  enterCodes: 'आपके ईमेल और फ़ोन पर 6 अंकों के दो OTP भेजे गए हैं। बिक्री वापस लेने के लिए दोनों लिखें।',
  emailOtp: 'ईमेल का OTP',
  phoneOtp: 'फ़ोन का OTP',
  resendInSeconds: (n) => `${n} सेकंड में फिर मँगा सकते हैं`,
  resendCodes: 'नए OTP मँगाएँ',
  codeMissing: 'OTP नहीं मिला?',
  resend: 'फिर मँगाएँ',
  expiresIn: (time) => `समय बचा है: ${time}`,
  codeExpired: 'OTP का समय निकल गया',
  enterReason: 'वजह लिखें...',
  items: 'माल',
} satisfies SameAs<typeof en>

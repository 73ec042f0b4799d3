import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  revertSale: 'అమ్మకం రద్దు చేయండి',
  revertWarning: 'బాటిళ్లు మళ్ళీ స్టాక్\u200cలో చేరతాయి. దీనికి OTP కావాలి.',
  recordDetails: 'షీట్ వివరాలు',
  reasonForRevert: 'రద్దు చేయడానికి కారణం *',
  revertReasonNeeded: 'రద్దు చేయడానికి కారణం రాయండి',
  requestOtp: 'OTP అడగండి',
  unknownError: 'కారణం తెలియదు',
  otpNotSent: (why) => `❌ OTP వెళ్ళలేదు: ${why}`,
  notReverted: (why) => `❌ అమ్మకం రద్దు చేయలేకపోయాం: ${why}`,
  saleReverted: '✅ అమ్మకం రద్దు చేశారు. బాటిళ్లు మళ్ళీ స్టాక్\u200cలో చేరాయి.',
  verifyAndRevert: 'సరిచూసి రద్దు చేయండి',
  otpExpired: 'OTP గడువు ముగిసింది. కొత్త OTP అడగండి.',
  verifyIdentity: 'ఇది మీరేనని నిర్ధారించండి',
  enterCodes: 'మీ ఈమెయిల్\u200cకు, ఫోన్\u200cకు 6 అంకెల రెండు OTPలు పంపాం. అమ్మకం రద్దు చేయడానికి రెండూ రాయండి.',
  emailOtp: 'ఈమెయిల్ OTP',
  phoneOtp: 'ఫోన్ OTP',
  // The number stands last, after a colon, so no word behind it has to agree with it: 1 and 30 fit
  // the same sentence.
  resendInSeconds: (n) => `మళ్ళీ అడగడానికి ఆగాల్సిన సెకన్లు: ${n}`,
  resendCodes: 'కొత్త OTPలు అడగండి',
  codeMissing: 'OTP రాలేదా?',
  resend: 'మళ్ళీ అడగండి',
  expiresIn: (time) => `మిగిలిన సమయం: ${time}`,
  codeExpired: 'OTP గడువు ముగిసింది',
  enterReason: 'కారణం రాయండి...',
  items: 'సరుకులు',
} satisfies SameAs<typeof en>

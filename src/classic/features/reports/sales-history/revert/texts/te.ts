import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  revertSale: 'అమ్మకం వెనక్కి తీసుకోండి',
  revertWarning: 'బాటిళ్లు మళ్ళీ స్టాక్\u200cలో చేరతాయి. దీనికి OTP కావాలి.',
  recordDetails: 'షీట్ వివరాలు',
  reasonForRevert: 'వెనక్కి తీసుకోవడానికి కారణం *',
  revertReasonNeeded: 'వెనక్కి తీసుకోవడానికి కారణం రాయండి',
  requestOtp: 'OTP అడగండి',
  unknownError: 'కారణం తెలియదు',
  otpNotSent: (why) => `❌ OTP వెళ్ళలేదు: ${why}`,
  notReverted: (why) => `❌ అమ్మకం వెనక్కి తీసుకోలేకపోయాం: ${why}`,
  saleReverted: '✅ అమ్మకం వెనక్కి తీసుకున్నారు. బాటిళ్లు మళ్ళీ స్టాక్\u200cలో చేరాయి.',
  verifyAndRevert: 'సరిచూసి వెనక్కి తీసుకోండి',
  otpExpired: 'OTP గడువు ముగిసింది. కొత్త OTP అడగండి.',
  verifyIdentity: 'ఇది మీరేనని నిర్ధారించండి',
  enterCodes: 'మీ ఈమెయిల్\u200cకు, ఫోన్\u200cకు 6 అంకెల రెండు OTPలు పంపాం. అమ్మకం వెనక్కి తీసుకోవడానికి రెండూ రాయండి.',
  emailOtp: 'ఈమెయిల్ OTP',
  phoneOtp: 'ఫోన్ OTP',
  resendInSeconds: (n) => `${n} సెకన్లలో మళ్ళీ అడగవచ్చు`,
  resendCodes: 'కొత్త OTPలు అడగండి',
  codeMissing: 'OTP రాలేదా?',
  resend: 'మళ్ళీ అడగండి',
  expiresIn: (time) => `మిగిలిన సమయం: ${time}`,
  codeExpired: 'OTP గడువు ముగిసింది',
  enterReason: 'కారణం రాయండి...',
  items: 'సరుకులు',
} satisfies SameAs<typeof en>

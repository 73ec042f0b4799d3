/*
 * Holds the Kannada wording for taking a sale back, checked against the type of the English texts
 * while compiling, with functions where a value goes into the sentence.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  revertSale: 'ಮಾರಾಟ ರದ್ದು ಮಾಡಿ',
  revertWarning: 'ಬಾಟಲಿಗಳು ಮತ್ತೆ ಸ್ಟಾಕ್\u200cಗೆ ಸೇರುತ್ತವೆ. ಇದಕ್ಕೆ OTP ಬೇಕು.',
  recordDetails: 'ಮಾರಾಟ ಚೀಟಿಯ ವಿವರ',
  reasonForRevert: 'ರದ್ದು ಮಾಡಲು ಕಾರಣ *',
  revertReasonNeeded: 'ರದ್ದು ಮಾಡಲು ಕಾರಣ ಬರೆಯಿರಿ',
  requestOtp: 'OTP ಕೇಳಿ',
  unknownError: 'ಕಾರಣ ಗೊತ್ತಿಲ್ಲ',
  otpNotSent: (why) => `❌ OTP ಹೋಗಲಿಲ್ಲ: ${why}`,
  notReverted: (why) => `❌ ಮಾರಾಟ ರದ್ದು ಮಾಡಲು ಆಗಲಿಲ್ಲ: ${why}`,
  saleReverted: '✅ ಮಾರಾಟ ರದ್ದು ಮಾಡಲಾಗಿದೆ. ಬಾಟಲಿಗಳು ಮತ್ತೆ ಸ್ಟಾಕ್\u200cಗೆ ಸೇರಿವೆ.',
  verifyAndRevert: 'ಪರಿಶೀಲಿಸಿ ರದ್ದು ಮಾಡಿ',
  otpExpired: 'OTP ಸಮಯ ಮುಗಿದಿದೆ. ಹೊಸ OTP ಕೇಳಿ.',
  verifyIdentity: 'ಇದು ನೀವೇ ಎಂದು ಖಚಿತಪಡಿಸಿ',
  enterCodes: 'ನಿಮ್ಮ ಇಮೇಲ್ ಮತ್ತು ಫೋನ್\u200cಗೆ 6 ಅಂಕಿಯ ಎರಡು OTP ಕಳುಹಿಸಲಾಗಿದೆ. ಮಾರಾಟ ರದ್ದು ಮಾಡಲು ಎರಡನ್ನೂ ಬರೆಯಿರಿ.',
  emailOtp: 'ಇಮೇಲ್ OTP',
  phoneOtp: 'ಫೋನ್ OTP',
  resendInSeconds: (n) => `${n} ಸೆಕೆಂಡ್ ನಂತರ ಮತ್ತೆ ಕೇಳಬಹುದು`,
  resendCodes: 'ಹೊಸ OTP ಕೇಳಿ',
  codeMissing: 'OTP ಬಂದಿಲ್ಲವೇ?',
  resend: 'ಮತ್ತೆ ಕೇಳಿ',
  expiresIn: (time) => `ಉಳಿದ ಸಮಯ: ${time}`,
  codeExpired: 'OTP ಸಮಯ ಮುಗಿದಿದೆ',
  enterReason: 'ಕಾರಣ ಬರೆಯಿರಿ...',
  items: 'ಸರಕು',
} satisfies SameAs<typeof en>

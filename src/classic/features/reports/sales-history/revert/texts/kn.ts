import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  revertSale: 'ಮಾರಾಟ ಹಿಂಪಡೆಯಿರಿ',
  revertWarning: 'ಬಾಟಲಿಗಳು ಮತ್ತೆ ಸ್ಟಾಕ್\u200cಗೆ ಸೇರುತ್ತವೆ. ಇದಕ್ಕೆ OTP ಬೇಕು.',
  recordDetails: 'ಮಾರಾಟ ಚೀಟಿಯ ವಿವರ',
  reasonForRevert: 'ಹಿಂಪಡೆಯಲು ಕಾರಣ *',
  revertReasonNeeded: 'ಹಿಂಪಡೆಯಲು ಕಾರಣ ಬರೆಯಿರಿ',
  requestOtp: 'OTP ಕೇಳಿ',
  unknownError: 'ಕಾರಣ ಗೊತ್ತಿಲ್ಲ',
  otpNotSent: (why) => `❌ OTP ಹೋಗಲಿಲ್ಲ: ${why}`,
  notReverted: (why) => `❌ ಮಾರಾಟ ಹಿಂಪಡೆಯಲು ಆಗಲಿಲ್ಲ: ${why}`,
  saleReverted: '✅ ಮಾರಾಟ ಹಿಂಪಡೆಯಲಾಗಿದೆ. ಬಾಟಲಿಗಳು ಮತ್ತೆ ಸ್ಟಾಕ್\u200cಗೆ ಸೇರಿವೆ.',
  verifyAndRevert: 'ಪರಿಶೀಲಿಸಿ ಹಿಂಪಡೆಯಿರಿ',
  otpExpired: 'OTP ಸಮಯ ಮುಗಿದಿದೆ. ಹೊಸ OTP ಕೇಳಿ.',
  verifyIdentity: 'ಇದು ನೀವೇ ಎಂದು ಖಚಿತಪಡಿಸಿ',
  enterCodes: 'ನಿಮ್ಮ ಇಮೇಲ್ ಮತ್ತು ಫೋನ್\u200cಗೆ 6 ಅಂಕಿಯ ಎರಡು OTP ಕಳುಹಿಸಲಾಗಿದೆ. ಮಾರಾಟ ಹಿಂಪಡೆಯಲು ಎರಡನ್ನೂ ಬರೆಯಿರಿ.',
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

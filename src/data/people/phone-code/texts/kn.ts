/*
 * Kannada texts for codes by SMS, under the same keys as the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  codeBySms: 'SMS ಮೂಲಕ ಬಂದ OTP',
  sixDigitsNeeded: '6 ಅಂಕಿಯ ಕೋಡ್ ಬರೆಯಿರಿ',
  wrongCode: 'ಕೋಡ್ ತಪ್ಪಾಗಿದೆ — ಮತ್ತೆ ಬರೆಯಿರಿ',
  codeExpired: 'ಕೋಡ್ ಅವಧಿ ಮುಗಿದಿದೆ — ಹೊಸ ಕೋಡ್ ಕೇಳಿ',
  numberLooksWrong: 'ಈ ಸಂಖ್ಯೆ ಸರಿಯಾಗಿ ಕಾಣುತ್ತಿಲ್ಲ — 10 ಅಂಕಿಯ ಮೊಬೈಲ್ ಸಂಖ್ಯೆ ನೋಡಿ',
  tooManyAttempts: 'ಹಲವು ಬಾರಿ ಪ್ರಯತ್ನಿಸಲಾಗಿದೆ — ಸ್ವಲ್ಪ ಸಮಯದ ನಂತರ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  smsLimit: 'SMS ಮಿತಿ ಮುಗಿದಿದೆ — ನಂತರ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  numberBlocked: 'ಈ ನೋಂದಣಿ ಮಾನ್ಯವಲ್ಲ, ಅಥವಾ ಈ ಸಂಖ್ಯೆಯನ್ನು ನಿರ್ಬಂಧಿಸಲಾಗಿದೆ — ಸಪೋರ್ಟ್ ಅನ್ನು ಸಂಪರ್ಕಿಸಿ',
  codeNotSent: 'ಕೋಡ್ ಕಳುಹಿಸಲಾಗಲಿಲ್ಲ — ಸ್ವಲ್ಪ ಹೊತ್ತಿನಲ್ಲಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  notSetUp: 'ಈ ಆ್ಯಪ್\u200cನಲ್ಲಿ ಲಾಗಿನ್ ಇನ್ನೂ ಸಿದ್ಧವಾಗಿಲ್ಲ — ಸಪೋರ್ಟ್ ಅನ್ನು ಸಂಪರ್ಕಿಸಿ',
} satisfies SameAs<typeof en>

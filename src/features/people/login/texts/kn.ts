import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stepOfThree: (step, title) => `ಹಂತ ${step}/3 · ${title}`,
  // The case ending follows the number without a space, so a number that ends in a blank would
  // tear the word apart.
  codeSentTo: (phone) => `ಕೋಡ್ ಅನ್ನು ${phone}ಗೆ ಕಳುಹಿಸಲಾಗಿದೆ`,
  recaptchaNotice: 'ಈ ಸೈಟ್ reCAPTCHA ಮೂಲಕ ರಕ್ಷಿತವಾಗಿದೆ; Google ಗೌಪ್ಯತಾ ನೀತಿ ಮತ್ತು ಸೇವಾ ನಿಯಮಗಳು ಅನ್ವಯಿಸುತ್ತವೆ.',
  fullNumberNeeded: 'ಪೂರ್ತಿ 10 ಅಂಕಿಯ ಸಂಖ್ಯೆ ಬರೆಯಿರಿ',
  tagline: 'ನಿಮ್ಮ ಅಂಗಡಿಯ ಎಲ್ಲ ಲೆಕ್ಕ, ಚಾಟ್\u200cನಲ್ಲೇ',
  mobileNumber: 'ಮೊಬೈಲ್ ಸಂಖ್ಯೆ',
  enterMobileNumber: 'ನಿಮ್ಮ ಮೊಬೈಲ್ ಸಂಖ್ಯೆ ಬರೆಯಿರಿ',
  sendAgain: 'ಕೋಡ್ ಬರಲಿಲ್ಲವೇ? ಮತ್ತೆ ಕಳುಹಿಸಿ',
  forAdults: '18+ ವಯಸ್ಸಿನ ಅಂಗಡಿ ಮಾಲೀಕರು ಮತ್ತು ಸಿಬ್ಬಂದಿಗೆ ಮಾತ್ರ · ನಿಯಮಗಳು ಮತ್ತು ಗೌಪ್ಯತಾ ನೀತಿ',
  newAccount: 'ಹೊಸ Brevanto ಖಾತೆ',
  otpExpired: 'OTP ಅವಧಿ ಮುಗಿದಿದೆ — ಹೊಸ OTP ಪಡೆಯಿರಿ',
  notSignedIn: 'ಲಾಗಿನ್ ಆಗಲಿಲ್ಲ — ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  noRoom: 'ಲಾಗಿನ್\u200cಗೆ ಫೋನ್\u200cನಲ್ಲಿ ಜಾಗವಿಲ್ಲ — ಸ್ವಲ್ಪ ಜಾಗ ಖಾಲಿ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  tooManyPhones: 'ಈ Brevanto ಖಾತೆ ಹಲವು ಫೋನ್\u200cಗಳಲ್ಲಿ ತೆರೆದಿದೆ — ಹಳೆಯ ಫೋನ್\u200cನಲ್ಲಿ ಲಾಗ್ ಔಟ್ ಮಾಡಿ ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  hasSecondFactor: 'ಈ Brevanto ಖಾತೆಗೆ ಎರಡು ಹಂತದ ಭದ್ರತೆ ಇದೆ — ಹೊಸ ಆ್ಯಪ್\u200cನಲ್ಲಿ ಇದನ್ನು ಇನ್ನೂ ತೆರೆಯಲು ಆಗುವುದಿಲ್ಲ. ಸಪೋರ್ಟ್ ಅನ್ನು ಸಂಪರ್ಕಿಸಿ',
  hasAccountAlready: 'ಈ ಸಂಖ್ಯೆ ಈಗಾಗಲೇ ನೋಂದಣಿಯಾಗಿದೆ — ಹಿಂದಕ್ಕೆ ಹೋಗಿ ಲಾಗಿನ್ ಮಾಡಿ',
} satisfies SameAs<typeof en>

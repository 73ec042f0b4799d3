/*
 * Kannada wording for the same fields, checked against the type of the English texts by the
 * "satisfies" at the end.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  next: 'ಮುಂದೆ',
  phoneNumberRequired: 'ಫೋನ್ ಸಂಖ್ಯೆ (ಕಡ್ಡಾಯ)',
  enterPhoneNumber: 'ಫೋನ್ ಸಂಖ್ಯೆ ಬರೆಯಿರಿ',
  emailOptional: 'ಇಮೇಲ್ (ಬೇಕಿದ್ದರೆ)',
  enterEmail: 'ಇಮೇಲ್ ವಿಳಾಸ ಬರೆಯಿರಿ (ಬೇಕಿದ್ದರೆ)',
  example: (sample: string) => `ಉದಾಹರಣೆ: ${sample}`,
  checkingAvailability: 'ಬಳಸಬಹುದೇ ನೋಡುತ್ತಿದ್ದೇವೆ...',
  phoneAvailable: 'ಈ ಫೋನ್ ಸಂಖ್ಯೆ ಬಳಸಬಹುದು',
  emailAvailable: 'ಈ ಇಮೇಲ್ ಬಳಸಬಹುದು',
  networkError: 'ನೆಟ್ ಸಿಗಲಿಲ್ಲ - ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  // The tenant stands in brackets, so no case ending has to be joined to a name that isn't known
  // beforehand.
  registeredElsewhere: (name: string, tenant: string) => `${name} ಹೆಸರಿನಲ್ಲಿದೆ (${tenant}) — ಇಲ್ಲಿಗೆ ತರಲು OTP ಬೇಕು`,
  anotherUser: 'ಬೇರೊಬ್ಬರ',
  anotherOrganization: 'ಬೇರೆ ಸಂಸ್ಥೆ',
  selectCountry: 'ದೇಶ ಆರಿಸಿ',
} satisfies SameAs<typeof en>

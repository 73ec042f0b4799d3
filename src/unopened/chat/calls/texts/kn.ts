/*
 * Kannada wording for the older call screens, compared by `satisfies` with the shape of the
 * English texts, which are imported as a type only.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  teamCalls: 'ತಂಡದ ಕರೆಗಳು',
  callReliability: 'ಕರೆ ರಿಂಗ್ ಆಗುತ್ತದೆಯೇ',
  callHistory: 'ಹಿಂದಿನ ಕರೆಗಳು',
  searchTeammates: 'ತಂಡದಲ್ಲಿ ಹುಡುಕಿ',
  noTeammatesFound: 'ಈ ಹೆಸರಿನವರು ಸಿಗಲಿಲ್ಲ',
  noTeammatesYet: 'ತಂಡದಲ್ಲಿ ಇನ್ನೂ ಯಾರೂ ಇಲ್ಲ',
  teammatesDidNotLoad: 'ತಂಡದ ಸದಸ್ಯರು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  historyDidNotLoad: 'ಹಿಂದಿನ ಕರೆಗಳು ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  teammate: 'ತಂಡದ ಸದಸ್ಯ',
  unknown: 'ಹೆಸರು ಗೊತ್ತಿಲ್ಲ',
  unavailable: 'ಕರೆ ಸ್ವೀಕರಿಸಲಾಗದು',
  openAppToReceive: 'ಕರೆ ಸ್ವೀಕರಿಸಲು ಅವರು ಆ್ಯಪ್ ತೆರೆಯಬೇಕು',
  prev: 'ಹಿಂದೆ',
  next: 'ಮುಂದೆ',
  pageOf: (page, count) => `ಪುಟ ${page} / ${count}`,
  allGood: 'ಎಲ್ಲ ಸರಿಯಾಗಿದೆ — ಆ್ಯಪ್ ಮುಚ್ಚಿದ್ದರೂ ಕರೆ ರಿಂಗ್ ಆಗುತ್ತದೆ.',
  someOff: 'ಕೆಲವು ಅನುಮತಿಗಳು ಆಫ್ ಇವೆ, ಆದ್ದರಿಂದ ಆ್ಯಪ್ ಮುಚ್ಚಿದ್ದಾಗ ಕರೆ ರಿಂಗ್ ಆಗದಿರಬಹುದು.',
  notifications: 'ನೋಟಿಫಿಕೇಶನ್',
  notificationsWhy: 'ಇದರಿಂದ ಒಳಬರುವ ಕರೆ ಕಾಣಿಸುತ್ತದೆ.',
  checkAgain: 'ಅನುಮತಿಗಳನ್ನು ಮತ್ತೆ ನೋಡಿ',
  turnOn: 'ಕರೆ ರಿಂಗ್ ಆಗಲು ಆನ್ ಮಾಡಿ',
  hint: 'ಅನುಮತಿ ಕೊಡಲು ಫೋನ್ ಸೆಟ್ಟಿಂಗ್ಸ್ ತೆರೆಯಬಹುದು. ಕೆಲವು ಫೋನ್\u200cಗಳಲ್ಲಿ (Xiaomi, Realme, Oppo, Vivo) Brevantoಗಾಗಿ "Autostart" ಸಹ ಆನ್ ಮಾಡಿ.',
} satisfies SameAs<typeof en>

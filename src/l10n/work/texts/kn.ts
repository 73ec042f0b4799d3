/*
 * Holds the Kannada texts shared by screens behind the sign-in. Nouns beside a number are handled
 * in two ways: `itemCount` keeps one form, while `itemsAndBottles` chooses by `plural`.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  enter: 'ಬರೆಯಿರಿ',
  takeAway: 'ತೆಗೆಯಿರಿ',
  takeOut: 'ತೆಗೆದುಹಾಕಿ',
  optional: '(ಬೇಕಿದ್ದರೆ)',
  tryAgainNow: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  tryOnceMore: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  pleaseTryAgain: 'ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ',
  loadMore: 'ಇನ್ನಷ್ಟು ತೋರಿಸಿ',
  couldNotSend: 'ಹೋಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
  phoneNo: 'ಫೋನ್ ಸಂಖ್ಯೆ',
  quickActions: 'ಈಗ ಮಾಡಬಹುದಾದದ್ದು',
  cashAndBank: 'ನಗದು ಮತ್ತು ಬ್ಯಾಂಕ್',
  salesSummary: 'ಮಾರಾಟದ ಲೆಕ್ಕ',
  noStockSetUp: 'ಈ ಅಂಗಡಿಯ ಸ್ಟಾಕ್ ಇನ್ನೂ ದಾಖಲಿಸಿಲ್ಲ',
  lastChange: 'ಕೊನೆಯ ಬದಲಾವಣೆ',
  tasksForYou: (n) => `ನಿಮಗಾಗಿ · ${plural(n, `${n} ಕೆಲಸಗಳು`, '1 ಕೆಲಸ', '0 ಕೆಲಸ')}`,
  english: 'ಇಂಗ್ಲಿಷ್',
  hindi: 'ಹಿಂದಿ',
  added: (value) => `${value} ಸೇರಿಸಲಾಗಿದೆ`,
  recorded: (item) => `${item} ದಾಖಲಾಗಿದೆ`,
  dotPair: (first, second) => `${first} · ${second}`,
  // One form serves every number: 1 gives "1 ಸರಕು" and 5 gives "5 ಸರಕು".
  itemCount: (n) => `${n} ಸರಕು`,
  dashPair: (first, second) => `${first} – ${second}`,
  // The two counts are chosen apart, and zero takes the plural noun: 1 and 0 give "1 ಸರಕು · 0
  // ಬಾಟಲಿಗಳು".
  itemsAndBottles: (items, bottles) =>
    `${plural(items, `${items} ಸರಕುಗಳು`, '1 ಸರಕು', '0 ಸರಕುಗಳು')} · ${plural(bottles, `${bottles} ಬಾಟಲಿಗಳು`, '1 ಬಾಟಲಿ', '0 ಬಾಟಲಿಗಳು')}`,
  logIn: 'ಲಾಗಿನ್ ಮಾಡಿ',
  sessionExpired: 'ಲಾಗ್ ಔಟ್ ಆಗಿದೆ',
  sessionExpiredText: 'ಸುರಕ್ಷತೆಗಾಗಿ ನಿಮ್ಮನ್ನು ಲಾಗ್ ಔಟ್ ಮಾಡಲಾಗಿದೆ.\nದಯವಿಟ್ಟು ಮತ್ತೆ ಲಾಗಿನ್ ಆಗಿ.',
} satisfies SameAs<typeof en>

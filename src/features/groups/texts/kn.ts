/*
 * Gives the Kannada group texts, checked at compile time against the type of the English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selected: (n) => `${n} ಆಯ್ಕೆಯಾಗಿವೆ`,
  memberCount: (n) => plural(n, `${n} ಸದಸ್ಯರು`, '1 ಸದಸ್ಯ'),
  aboutGroup: 'ಈ ಗುಂಪಿನ ಬಗ್ಗೆ',
  showLess: 'ಕಡಿಮೆ ತೋರಿಸಿ',
  muteNotChanged: 'ಸೂಚನೆಗಳನ್ನು ಬದಲಿಸಲಾಗಲಿಲ್ಲ. ಮತ್ತೆ ಪ್ರಯತ್ನಿಸಿ.',
} satisfies SameAs<typeof en>

/*
 * Kannada wording under the same keys as the English; the team's name stays in Latin letters
 * within the sentence.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'ಸ್ಟಾಕ್ ದಾಖಲಾಗಿದೆ',
  sheetsNotReadYet: 'ಸ್ಟಾಕ್ ದಾಖಲಾಗುವವರೆಗೆ ಮಾರಾಟ ಚೀಟಿ ಓದಲಾಗುವುದಿಲ್ಲ.',
  stockNotConfirmed: 'ಸ್ಟಾಕ್ ಪರಿಶೀಲನೆ: ಇವು ಖಚಿತವಾಗಿಲ್ಲ —',
  pagesAreWithTeam: 'ನಿಮ್ಮ ರಿಜಿಸ್ಟರ್ ಪುಟಗಳನ್ನು Brevanto ತಂಡ ಪರಿಶೀಲಿಸುತ್ತಿದೆ. ಸ್ಟಾಕ್ ದಾಖಲಾದ ನಂತರ ಮಾರಾಟ ಚೀಟಿ ಕಳುಹಿಸಬಹುದು.',
} satisfies SameAs<typeof en>

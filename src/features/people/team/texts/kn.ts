/*
 * Kannada wording of the team texts, which satisfies checks against English while compiling.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sendsSheets: 'ಮಾರಾಟ ಚೀಟಿ ಕಳುಹಿಸುವುದು, ಒಂದು ಅಂಗಡಿಯಲ್ಲಿ ಕೆಲಸ',
  seesMoney: 'ನಗದು, ಬ್ಯಾಂಕ್ ಮತ್ತು ಖರೀದಿ',
  doesAll: 'ಮಾಲೀಕರಂತೆ ಎಲ್ಲವೂ, ತಂಡ ಬದಲಿಸುವುದೂ',
} satisfies SameAs<typeof en>

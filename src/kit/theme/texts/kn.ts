/*
 * Kannada status names, under the same keys as the English ones, which `statusLook` gives as
 * labels.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approved: 'ಒಪ್ಪಿಗೆಯಾಗಿದೆ',
  pending: 'ಒಪ್ಪಿಗೆ ಬಾಕಿ',
  rejected: 'ರಿಜೆಕ್ಟ್ ಆಗಿದೆ',
  draft: 'ಅಪೂರ್ಣ',
  completed: 'ಪೂರ್ಣಗೊಂಡಿದೆ',
  running: 'ನಡೆಯುತ್ತಿದೆ',
  cancelled: 'ರದ್ದಾಗಿದೆ',
  missed: 'ತಪ್ಪಿಹೋಗಿದೆ',
  other: 'ದಾಖಲಾಗಿದೆ',
} satisfies SameAs<typeof en>

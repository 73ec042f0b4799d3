import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  lastSevenDays: 'ಕಳೆದ 7 ದಿನ',
  lastMonth: 'ಕಳೆದ ತಿಂಗಳು',
  custom: 'ನಿಮ್ಮ ದಿನಾಂಕಗಳು',
} satisfies SameAs<typeof en>

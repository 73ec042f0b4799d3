/*
 * Gives the Hindi words, checked against the shape of the English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  registerPages: 'रजिस्टर के पन्ने',
  noBrand: 'बिना ब्रांड',
  noSize: 'साइज़ नहीं',
} satisfies SameAs<typeof en>

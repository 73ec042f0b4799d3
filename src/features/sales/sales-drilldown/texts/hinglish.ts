/*
 * Gives the words in Hinglish, under the same keys as English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  registerPages: 'Register ke panne',
  noBrand: 'Bina brand',
  noSize: 'Size nahi',
} satisfies SameAs<typeof en>

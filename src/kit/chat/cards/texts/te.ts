/*
 * Holds the Telugu card texts, type-checked against the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  openReport: 'రిపోర్ట్ తెరవండి',
  reportDidNotOpen: 'రిపోర్ట్ తెరుచుకోలేదు. మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>

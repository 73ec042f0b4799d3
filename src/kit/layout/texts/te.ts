/*
 * The same texts in Telugu; here too `when` comes first in the sentence.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'కొత్తది జోడించండి',
  tryAgain: 'మళ్లీ ప్రయత్నించండి',
  notRefreshed: (when: string) => `${when} తర్వాత రిఫ్రెష్ కాలేదు`,
} satisfies SameAs<typeof en>

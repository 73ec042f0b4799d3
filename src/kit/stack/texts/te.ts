/*
 * Telugu wording for a page that can't open or fails, and for leaving with unsaved input; checked
 * against `en.ts`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'ఈ పేజీ తెరుచుకోలేదు',
  notOpenedHint: 'మీ ఇంటర్నెట్ చూసి మళ్ళీ ప్రయత్నించండి.',
  fault: 'ఈ పేజీలో ఏదో తప్పు జరిగింది',
  leave: 'ఈ పేజీ నుండి వెళ్లాలా?',
  notSaved: 'ఇక్కడ రాసింది ఇంకా సేవ్ కాలేదు.',
  goOn: 'వెళ్లండి',
  stay: 'ఇక్కడే ఉండండి',
} satisfies SameAs<typeof en>

/*
 * Hindi words for the shared buttons, checked against the keys of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  retry: 'फिर कोशिश करें',
  cancel: 'रहने दें',
  close: 'बंद करें',
} satisfies SameAs<typeof en>

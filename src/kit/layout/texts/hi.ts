/*
 * The same texts in Hindi; `satisfies` reports a key that is missing.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'नया जोड़ें',
  tryAgain: 'फिर कोशिश करें',
  notRefreshed: (when) => `${when} तक का ही दिख रहा है`,
} satisfies SameAs<typeof en>

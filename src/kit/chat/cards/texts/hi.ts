/*
 * Holds the Hindi card texts, type-checked against the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  openReport: 'रिपोर्ट खोलें',
  reportDidNotOpen: 'रिपोर्ट नहीं खुली। फिर कोशिश करें।',
} satisfies SameAs<typeof en>

/*
 * Gives the Hindi group texts, checked at compile time against the type of the English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selected: (n) => `${n} चुने गए`,
  memberCount: (n) => plural(n, `${n} सदस्य`, '1 सदस्य'),
  aboutGroup: 'इस ग्रुप के बारे में',
  showLess: 'कम दिखाएँ',
  muteNotChanged: 'सूचनाएँ नहीं बदल पाईं। फिर कोशिश करें।',
} satisfies SameAs<typeof en>

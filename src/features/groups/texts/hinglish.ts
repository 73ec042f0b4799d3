/*
 * Gives the group texts in Hindi written with Latin letters, checked against the type of the
 * English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selected: (n) => `${n} chune gaye`,
  memberCount: (n) => plural(n, `${n} members`, '1 member'),
  aboutGroup: 'Is group ke baare mein',
  showLess: 'Kam dikhaayein',
  muteNotChanged: 'Notification nahi badal paaye. Phir koshish karein.',
} satisfies SameAs<typeof en>

import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selected: (n) => `${n} chune gaye`,
  memberCount: (n) => plural(n, `${n} sadasya`, '1 sadasya'),
  aboutGroup: 'Is group ke baare mein',
  showLess: 'Kam dikhaayein',
  muteNotChanged: 'Notification nahi badal paaye. Phir koshish karein.',
} satisfies SameAs<typeof en>

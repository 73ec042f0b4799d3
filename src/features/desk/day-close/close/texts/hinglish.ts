import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  start: 'Woh din chunein jise band karna hai.',
  scope: 'Sirf sale parche aur pusht sale sudhar. Cash, UPI aur kharch alag band honge.',
  warning: 'Sirf is sale step ki pushti karein. Is step se finance band nahi hota.',
  closed: 'Sale band hui. Finance alag se band hota hai.',
  pending: 'Sale step saheja gaya. Sale band karna baaki hai.',
  report: 'Sale parche ki PDF dekhein',
} satisfies SameAs<typeof en>

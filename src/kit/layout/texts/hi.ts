import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'नया जोड़ें',
  tryAgain: 'फिर कोशिश करें',
  notRefreshed: (when: string) => `ताज़ा नहीं हुआ। पिछली बार: ${when}`,
} satisfies SameAs<typeof en>

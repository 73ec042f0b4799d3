import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'नया जोड़ें',
  tryAgain: 'फिर कोशिश करें',
  notRefreshed: (when: string) => `${when} के बाद ताज़ा नहीं हुआ`,
} satisfies SameAs<typeof en>

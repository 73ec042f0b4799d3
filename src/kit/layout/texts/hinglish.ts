import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'Naya jodein',
  tryAgain: 'Phir koshish karein',
  notRefreshed: (when: string) => `Taaza nahi hua. Pichhli baar: ${when}`,
} satisfies SameAs<typeof en>

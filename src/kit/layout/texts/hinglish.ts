import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'Naya jodein',
  tryAgain: 'Phir koshish karein',
  notRefreshed: (when: string) => `${when} ke baad taaza nahi hua`,
} satisfies SameAs<typeof en>

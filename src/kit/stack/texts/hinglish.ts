import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notOpened: 'Yeh page nahi khul saka',
  notOpenedHint: 'Apna internet dekhein aur phir koshish karein.',
  fault: 'Is page par kuchh gadbad ho gayi',
} satisfies SameAs<typeof en>

/*
 * Hindi in Latin letters, held to the keys of `en` by `satisfies`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'Naya jodein',
  tryAgain: 'Phir koshish karein',
  notRefreshed: (when) => `${when} tak ka hi dikh raha hai`,
} satisfies SameAs<typeof en>

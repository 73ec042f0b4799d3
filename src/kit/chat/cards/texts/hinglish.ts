/*
 * Holds the Hinglish card texts, type-checked against the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  openReport: 'Report kholein',
  reportDidNotOpen: 'Report nahi khuli. Phir koshish karein.',
} satisfies SameAs<typeof en>

/*
 * Hindi in Latin letters for the shared buttons, under the same keys as English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  retry: 'Phir koshish karein',
  cancel: 'Rehne dein',
  close: 'Band karein',
} satisfies SameAs<typeof en>

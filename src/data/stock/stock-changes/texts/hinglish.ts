/*
 * Hindi in Latin letters, taking the same two counts as the English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  countShelf: (now, before) =>
    `Kitaab mein ab: ${now}, pehle: ${before}. Botalein gin lein: ginti ${now} ho, to yeh darj hai.`,
} satisfies SameAs<typeof en>

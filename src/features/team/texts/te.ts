/*
 * Telugu words for what team members do and see.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sendsSheets: 'అమ్మకాల షీట్ పంపడం, ఒక దుకాణంలో పని',
  seesMoney: 'నగదు, బ్యాంకు, కొనుగోళ్లు',
} satisfies SameAs<typeof en>

import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sendsSheets: 'సేల్ షీట్ పంపడం, ఒక దుకాణంలో పని',
  seesMoney: 'నగదు, బ్యాంక్, కొనుగోళ్లు',
  doesAll: 'యజమాని చేసేవన్నీ, టీమ్ కూడా',
} satisfies SameAs<typeof en>

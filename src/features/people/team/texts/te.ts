/*
 * Telugu wording of the team texts, which satisfies checks against English while compiling.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sendsSheets: 'సేల్ షీట్ పంపడం, ఒక దుకాణంలో పని',
  seesMoney: 'నగదు, బ్యాంక్, కొనుగోళ్లు',
  doesAll: 'యజమానిలా అన్నీ, బృందాన్ని మార్చడం కూడా',
} satisfies SameAs<typeof en>

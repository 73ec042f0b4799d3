/*
 * Hindi in Latin letters for the team texts, checked while compiling against English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  sendsSheets: 'Bikri ka parcha bhejna, ek dukaan mein kaam',
  seesMoney: 'Nakad, bank aur kharid',
  doesAll: 'Maalik jitna sab kuchh, team bhi',
} satisfies SameAs<typeof en>

/*
 * Hindi wording in Latin letters, for those who read it that way; its keys must match the English
 * ones, too.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'Shuruaati stock darj ho gaya',
  sheetsNotReadYet: 'Shuruaati stock darj hone tak parcha nahi padha jaayega.',
  stockNotConfirmed: 'Stock ki jaanch: yeh pakke nahi hue —',
  pagesAreWithTeam:
    'Aapke register ke panne hamari team jaanch rahi hai. Shuruaati stock darj hone ke baad parcha bhej sakte hain.',
} satisfies SameAs<typeof en>

import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'Shuruaati stock darj ho gaya',
  sheetsNotReadYet: 'Stock lagne tak bikri ka parcha nahi padha jayega.',
  stockNotConfirmed: 'Stock ki jaanch: yeh pakke nahi hue —',
  pagesAreWithTeam:
    'Aapke register ke panne hamari team jaanch rahi hai. Shuruaati stock darj hone ke baad parcha bhej sakte hain.',
} satisfies SameAs<typeof en>

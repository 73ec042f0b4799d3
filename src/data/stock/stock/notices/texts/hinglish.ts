import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  stockIsSetUp: 'Stock lag gaya',
  sheetsNotReadYet: 'Stock lagne tak bikri ka parcha nahi padha jayega.',
  stockNotConfirmed: 'Stock ki jaanch: yeh pakke nahi hue —',
  pagesAreWithTeam:
    'Aapke register ke panne Brevanto team jaanch rahi hai. Stock lagne ke baad bikri ka parcha bhej sakte hain.',
} satisfies SameAs<typeof en>

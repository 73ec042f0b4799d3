import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  openReport: 'Report खोलें',
  reportDidNotOpen: 'Report नहीं खुली। फिर कोशिश करें।',
} satisfies SameAs<typeof en>

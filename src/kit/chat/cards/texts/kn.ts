import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  openReport: 'Open report',
  reportDidNotOpen: 'Could not open report. Try again.',
} satisfies SameAs<typeof en>

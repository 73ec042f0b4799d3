import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  addNew: 'కొత్తది జోడించండి',
  tryAgain: 'మళ్లీ ప్రయత్నించండి',
  notRefreshed: (when: string) => `రిఫ్రెష్ కాలేదు. చివరిసారి: ${when}`,
} satisfies SameAs<typeof en>

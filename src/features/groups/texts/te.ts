/*
 * Gives the Telugu group texts; here too `satisfies` checks them against the type of the English
 * ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  selected: (n) => `${n} ఎంచుకున్నారు`,
  memberCount: (n) => plural(n, `${n} సభ్యులు`, '1 సభ్యుడు'),
  aboutGroup: 'ఈ గ్రూప్ గురించి',
  showLess: 'తక్కువ చూపించు',
  muteNotChanged: 'నోటిఫికేషన్లు మార్చలేకపోయాం. మళ్ళీ ప్రయత్నించండి.',
} satisfies SameAs<typeof en>

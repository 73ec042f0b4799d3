/*
 * Hindi in Latin letters for a licence's standing and type, held to the English keys by
 * `satisfies`.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'Taareekh nikal gayi',
  active: 'Chaalu',
  // 0 days takes the last form.
  expiringIn: (n) => plural(n, `Jald khatam (${n} din mein)`, `Jald khatam (1 din mein)`, `Aaj aakhri din`),
  fl2a: 'FL-2A (Angrezi + Beer + Wine)',
  fl17: 'FL-17 (Desi + Beer)',
  cl2: 'CL-2 (Godown ka licence)',
  composite: 'COMPOSITE (Har prakaar)',
} satisfies SameAs<typeof en>

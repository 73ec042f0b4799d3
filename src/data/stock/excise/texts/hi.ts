/*
 * Hindi texts for a licence's standing and type, with the same keys as the English ones.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'तारीख़ निकल गई',
  active: 'चालू',
  // The last form is for 0 days.
  expiringIn: (n) => plural(n, `जल्द ख़त्म (${n} दिन में)`, `जल्द ख़त्म (1 दिन में)`, `आज आख़िरी दिन`),
  fl2a: 'FL-2A (अंग्रेज़ी + बीयर + वाइन)',
  fl17: 'FL-17 (देशी + बीयर)',
  cl2: 'CL-2 (गोदाम का लाइसेंस)',
  composite: 'COMPOSITE (हर प्रकार)',
} satisfies SameAs<typeof en>

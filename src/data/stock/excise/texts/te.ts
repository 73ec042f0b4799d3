/*
 * Telugu texts for a licence's standing and type, whose keys and parameters are checked against
 * the English ones by the compiler.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'గడువు ముగిసింది',
  active: 'అమలులో ఉంది',
  expiringIn: (n) => plural(n, `త్వరలో ముగుస్తుంది (${n} రోజుల్లో)`, `త్వరలో ముగుస్తుంది (1 రోజులో)`, `ఈరోజే చివరి రోజు`),
  fl2a: 'FL-2A (IMFL + బీర్ + వైన్)',
  fl17: 'FL-17 (దేశీ మద్యం + బీర్)',
  cl2: 'CL-2 (గోడౌన్ లైసెన్స్)',
  composite: 'COMPOSITE (అన్ని రకాలు)',
} satisfies SameAs<typeof en>

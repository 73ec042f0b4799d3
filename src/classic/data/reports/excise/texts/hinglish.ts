/*
 * Holds the same excise texts in Hindi written with Latin letters, checked against the English
 * table. Refusals used as a lead must stay free of colons: outside English, `whyNotLoaded` cuts a
 * message only up to its first ": ".
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  // How a licence stands
  expired: 'Taareekh nikal gayi',
  active: 'Chaalu',
  // The forms stand in the same order as in English: several days, one day, today. Swapping them
  // would still pass the type check.
  expiringIn: (n) => plural(n, `Jald khatam (${n} din mein)`, `Jald khatam (1 din mein)`, `Aaj aakhri din`),
  fl2a: 'FL-2A (Angrezi + Beer + Wine)',
  fl17: 'FL-17 (Desi + Beer)',
  cl2: 'CL-2 (Godown ka licence)',
  composite: 'COMPOSITE (Har prakaar)',

  // Refusals, before the server's own words
  licensesNotLoaded: 'Licence ki suchi nahi khuli',
  notRenewed: 'Nayi aakhri taareekh darj nahi hui',
  feeNotPaid: 'Bhari hui fees darj nahi hui',
  reportsNotLoaded: 'Roz ki report nahi khulin',
  reportNotMade: 'Report nahi bani',
  reportNotUploaded: 'Report portal par nahi gayi',
  dashboardNotLoaded: 'Jaankari nahi khuli',
  codeCountsNotLoaded: 'Botalon ke code ki ginti nahi khuli',
  codesNotLoaded: 'Botalon ke code nahi khule',
  codeNotChecked: 'Code ki jaanch nahi hui',
  wrongCode: 'Yeh code sahi nahi',
  notMarkedDamaged: 'Yeh darj nahi hua ki in code ki botalein tooti hain',
  noRoom: 'Bhari hui fees darj nahi hui: phone mein jagah nahi hai. Thodi jagah khaali karke phir koshish karein.',
} satisfies SameAs<typeof en>

/*
 * Words the same notes in Telugu, checked against the English table; a sentence may place its
 * values where the language wants them, as `brokenBottles` does.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notWhole: (what) => `పూర్తిగా రాలేదు: ${what}`,
  shortBottles: (bottles) => `${bottles} తక్కువ`,
  brokenBottles: (bottles) => `పగిలినవి ${bottles}`,
  costDiffers: (bill, last) => `బిల్లులో ధర ${bill}, గతసారి ${last}`,
  wasUnsure: 'AI కి ఖచ్చితంగా తెలియదు: ఒకసారి చూడండి',
  wasAmbiguous: 'ఇలాంటి సరుకులు ఒకటి కంటే ఎక్కువ ఉన్నాయి: ఒకసారి చూడండి',
  mapped: (brand, product) => `మీరు ఎంచుకున్నది: "${brand}" → ${product}`,
} satisfies SameAs<typeof en>

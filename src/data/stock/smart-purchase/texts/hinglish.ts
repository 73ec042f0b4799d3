/*
 * Words the same notes in Hindi with Latin letters; a key that is missing here, or a function with
 * other parameters, fails the type check against English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notWhole: (what) => `Poora nahi aaya: ${what}`,
  shortBottles: (bottles) => `${bottles} kam`,
  brokenBottles: (bottles) => `${bottles} tooti`,
  costDiffers: (bill, last) => `Bill mein daam ${bill}, pichhli baar ${last}`,
  wasUnsure: 'AI ko pakka nahi tha: ek baar dekh lein',
  wasAmbiguous: 'Is naam ke ek se zyada maal hain: ek baar dekh lein',
  mapped: (brand, product) => `Aapne chuna: "${brand}" → ${product}`,
} satisfies SameAs<typeof en>

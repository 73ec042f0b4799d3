/**
 * Words the notes on a bill's row in English, and sets the keys and parameters that the other
 * languages' tables must match through `SameAs<typeof en>`.
 */
export default {
  // Notes for whoever enters it by hand
  notWhole: (what: string) => `Didn’t arrive whole: ${what}`,
  shortBottles: (bottles: number) => `${bottles} short`,
  brokenBottles: (bottles: number) => `${bottles} broken`,
  costDiffers: (bill: string, last: string) => `Invoice cost ${bill} differs from DB ${last}`,
  wasUnsure: 'Resolved from low confidence match',
  wasAmbiguous: 'Resolved from ambiguous match',
  mapped: (brand: string, product: string) => `Manually mapped: "${brand}" → ${product}`,
}
